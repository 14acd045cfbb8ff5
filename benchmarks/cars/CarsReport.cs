namespace Streethaul.Bench;

/// <summary>
/// Whether the streets round the truck are busy, and whether cars come and go unseen, however fast it drives. ONLY=Astana or ONLY=above picks some
/// of the drives.
/// </summary>
static class CarsReport
{
    public static void Run()
    {
        foreach (var city in (string[])["Astana", "Montevideo"])
        {
            foreach (var speed in (float[])[50, 90])
                if (IsWanted($"{city}, at {speed} km/h"))
                {
                    using var drive = new CarsDrive(city, speed);
                    drive.Run(Figures.Minutes(10));
                    drive.Show();
                }
            if (!IsWanted($"{city}, from above")) continue;
            using var flight = new FastFlight(city);
            flight.Run(Figures.Minutes(3));
            flight.Show();
        }
    }

    static bool IsWanted(string title)
    {
        if (!title.Contains(Environment.GetEnvironmentVariable("ONLY") ?? "")) return false;
        Figures.Note(title);
        return true;
    }
}
