using Streethaul.Tests.Tiles;

namespace Streethaul.Bench;

/// <summary>Whether traffic's roads fit the streets that the player sees, on every tile of both cities.</summary>
static class RoadsReport
{
    const int Examples = 12;

    public static void Run()
    {
        var survey = new RoadSurvey();
        foreach (var tile in CityTile.All)
            survey.Inspect(tile);
        Figures.Note(
            $"{survey.Tiles} tiles with streets: {survey.Segments} road pieces, {survey.Paths} paths, {survey.PedestrianNodes} pedestrian nodes");
        Figures.Tell("longest reading of a tile's streets", survey.LongestReading, "ms");
        Figures.Tell("longest build of a tile", survey.LongestBuild, "ms");
        Figures.Show("errors in the log", survey.Errors, 0, "");
        Figures.AtLeast("T and cross junctions with all their turns", survey.WholeJunctions.Percent, 99, "%");
        Show(survey.BrokenJunctions);
        Figures.Show("dead ends in mid-street", survey.DeadEnds.Count, 60, "");
        Show(survey.DeadEnds);
        var loose = survey.Borders.FindLoose();
        Figures.Show("streets that go on in the next tile, where cars don't get", loose.Count, 0, "");
        Show(loose);
        Figures.Show("lanes off the asphalt", survey.LanesOffAsphalt.Percent, 0.1, "%");
        Figures.Show("lanes of streets that don't lie right of the middle", survey.LanesOnTheWrongSide.Percent, 0.1, "%");
        Figures.Show("lanes of streets half a metre or more out of their place", survey.LanesOutOfPlace.Percent, 0.2, "%");
        Figures.AtLeast("walkways on the pavement", survey.WalksOnPavement.Percent, 98, "%");
        Figures.Show("walkways on the asphalt, apart from crossings", survey.WalksOnAsphalt.Percent, 0.1, "%");
        Figures.Show("places on the asphalt where people wait to cross", survey.WaitsOnAsphalt.Percent, 0.5, "%");
        Show(survey.PeopleOnAsphalt.ConvertAll(static at => $"{at.y:F5},{at.x:F5}"));
        Figures.AtLeast("crossings on their paint", survey.CrossingsOnPaint.Percent, 98, "%");
        Figures.Tell("crosses with lights", survey.LitCrosses.Percent, "%", $"of {survey.LitCrosses.Whole}");

        var world = new RoadsInWorld();
        world.Inspect(CityTile.Densest);
        world.Inspect(CityTile.At(11442, 5472));
        Figures.Show("errors while roads come and go", world.Errors, 0, "");
        Figures.AtLeast("ends at borders between tiles that are linked", world.LinkedBorderEnds.Percent, 95, "%");
        Figures.Show("ends of streets from which cars that got there don't get on", world.Traps, 0, "");
        Figures.Show("what four tiles leave behind when they come and go 20 times", world.Leftovers, 0, "");
        Show("frame in which road pieces come", world.Adding);
        Show("frame in which road pieces go", world.Removing);
        Show("frame in which streets that lead nowhere are closed", world.Marking);
    }

    static void Show(string what, List<double> times)
    {
        Figures.Show($"the longest {what}", times.Max(), 3, "ms");
        Figures.Tell(
            "  the median one",
            Figures.Median(times),
            "ms",
            $"of {times.Count}, 95 % under {Figures.Percentile(times, 95):0.00} ms");
    }

    static void Show(List<string> faults)
    {
        foreach (var fault in faults.Take(Examples))
            Figures.Note(fault);
    }
}
