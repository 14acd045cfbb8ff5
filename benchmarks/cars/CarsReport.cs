namespace Streethaul.Bench;

/// <summary>
/// Whether the streets round the truck are busy, and whether cars come and go unseen, however fast it drives. ONLY=Astana or ONLY=90 picks some
/// of the drives.
/// </summary>
static class CarsReport
{
    public static void Run()
    {
        foreach (var city in (string[])["Astana", "Montevideo"])
            foreach (var speed in (float[])[50, 90])
            {
                var title = $"{city}, at {speed} km/h";
                if (!title.Contains(Environment.GetEnvironmentVariable("ONLY") ?? "")) continue;
                Figures.Note(title);
                using var drive = new CarsDrive(city, speed);
                drive.Run(Figures.Minutes(10));
                drive.Show();
            }
    }
}
