using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Whether the streets round the truck are busy, and whether cars come and go unseen, however fast it
/// drives. Then the towns of cars, each for as long, what cars cost, and what they leave behind.
/// ONLY=Astana, ONLY=90, ONLY=cars-wheels, ONLY=cost or ONLY=left picks some of all.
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
