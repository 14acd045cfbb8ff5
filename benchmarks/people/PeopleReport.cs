using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Whether people behave in a drive, judged from outside, and what a crowd
/// costs. ONLY=Astana, Montevideo, crowds or picture picks one part.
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
        Figures.Show("first step in which one core and all cores differ (0: none)", SamePlacesOnAllCores.FirstDifference(), 0, "");
        // The larger town first: what is compiled meanwhile would else speak against it.
        var large = CrowdCost.Measure(5, 27);
        var small = CrowdCost.Measure(5, 5);
        Figures.Tell($"{small.People} people: a step on one core", small.StepMs, "ms");
        Figures.Tell($"{large.People} people: a step on one core", large.StepMs, "ms");
        Figures.Show("  against each other", large.StepMs / small.StepMs, 6, "");
        Figures.Show($"draw calls for {large.People} people, against those for {small.People}", large.DrawCalls, small.DrawCalls, "");
    }

    static void ShowPicture() => Figures.Show("a frame of the drive against one without people", FrameShare.Measure(), 1.25, "");
}
