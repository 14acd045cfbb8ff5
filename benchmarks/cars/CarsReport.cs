using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Checks whether the streets around a fast truck are busy, and whether cars are spawned and removed out of view. Then runs the scenes
/// <c>cars-…</c>, measures what cars cost, and checks what they leave behind. ONLY=Astana, ONLY=90, ONLY=cars-wheels, ONLY=cost or
/// ONLY=left selects parts.
/// </summary>
static class CarsReport
{
    public static void Run()
    {
        foreach (var (city, location) in ((string, eLocation)[])[("Astana", eLocation.Copenhagen), ("Montevideo", eLocation.Aarhus)])
            foreach (var speed in (float[])[50, 90])
            {
                var title = $"{city}, at {speed} km/h";
                if (!IsWanted(title))
                    continue;
                using var drive = new CarsDrive(location, speed);
                drive.Run(Figures.Minutes(10));
                drive.Show();
            }
        foreach (var scene in CarsScenes.Names)
            if (IsWanted(scene))
                CarsScenes.Run(scene, Figures.Minutes(10));
        if (IsWanted("The cost of traffic"))
            CarsCost.Run();
        if (IsWanted("What is left of a drive"))
            CarsLeftOver.Run();
    }

    static bool IsWanted(string title)
    {
        if (!Figures.IsWanted(title))
            return false;
        Figures.Note(title);
        return true;
    }
}
