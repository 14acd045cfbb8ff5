using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Checks the behaviour of people in a drive by their positions, and measures
/// what a crowd costs. ONLY=Astana, Montevideo, crowds or picture selects one part.
/// </summary>
static class PeopleReport
{
    public static void Run()
    {
        foreach (var (city, location) in ((string, eLocation)[])[("Astana", eLocation.Copenhagen), ("Montevideo", eLocation.Aarhus)])
            if (Figures.IsWanted(city))
                ShowDrive(city, location);
        if (Figures.IsWanted("crowds"))
            ShowCrowds();
        if (Figures.IsWanted("picture"))
            ShowPicture();
    }

    static void ShowDrive(string city, eLocation location)
    {
        Figures.Note(city);
        using var drive = new PeopleDrive(location);
        drive.Run(Figures.Minutes(10));
        drive.Show();
    }

    static void ShowCrowds()
    {
        Figures.Show("first step that differs between one core and all cores (0: none)", SamePlacesOnAllCores.FirstDifference(), 0, "");
        // The larger town runs first. Otherwise the smaller one would include the time for compiling the code.
        var large = CrowdCost.Measure(5, 27);
        var small = CrowdCost.Measure(5, 5);
        Figures.Tell($"{small.People} people: a step on one core", small.StepMs, "ms");
        Figures.Tell($"{large.People} people: a step on one core", large.StepMs, "ms");
        Figures.Show("  relative to the smaller town", large.StepMs / small.StepMs, 6, "");
        Figures.Show($"draw calls for {large.People} people, compared with {small.People}", large.DrawCalls, small.DrawCalls, "");
    }

    static void ShowPicture() => Figures.Show("a frame of the drive, relative to one without people", FrameShare.Measure(), 1.25, "");
}
