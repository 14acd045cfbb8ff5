/*
 * Lets one RoadSurvey inspect every tile and prints its shares, counts and examples, then does the
 * same with RoadsInWorld, which adds the roads around two chosen tiles to a running world. Both
 * objects gather results over several Inspect calls, so the figures are read only after the last
 * call. The two Show methods differ by the type of list: times are summed up as longest, median
 * and percentile, while faults are printed as examples below the figure they belong to.
 */
namespace Streethaul.Bench;

/// <summary>Checks on every tile of both cities whether the traffic's roads fit the streets that are drawn.</summary>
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
        // Equal reasons are counted together, so each distinct one gets a single line with its
        // number of lanes.
        foreach (var closed in survey.WhyClosed.CountBy(static reason => reason))
            Figures.Note($"{closed.Value} lanes are closed: {closed.Key}");
        Figures.Tell("longest time to read the streets of a tile", survey.LongestReading, "ms");
        Figures.Tell("longest time to build the roads of a tile", survey.LongestBuild, "ms");
        Figures.Show("errors in the log", survey.Errors, 0, "");
        Figures.AtLeast("T and cross junctions with all their turns", survey.WholeJunctions.Percent, 99, "%");
        Show(survey.BrokenJunctions);
        Figures.Show("dead ends in the middle of a street", survey.DeadEnds.Count, 60, "");
        Show(survey.DeadEnds);
        // This has to wait until all tiles are inspected, because the other half of a street at a
        // border may belong to a tile that comes later.
        var loose = survey.Borders.FindLoose();
        Figures.Show("streets that continue in the next tile, but not for cars", loose.Count, 0, "");
        Show(loose);
        Figures.Show("lanes off the asphalt", survey.LanesOffAsphalt.Percent, 0.1, "%");
        Figures.Show("lanes of streets that aren't on the right side", survey.LanesOnTheWrongSide.Percent, 0.1, "%");
        Figures.Show("lanes of streets that are half a metre or more off their position", survey.LanesOutOfPlace.Percent, 0.2, "%");
        Figures.AtLeast("walkways that are on the pavement", survey.WalksOnPavement.Percent, 98, "%");
        Figures.Show("walkways on the asphalt, except crosswalks", survey.WalksOnAsphalt.Percent, 0.1, "%");
        Figures.Show("places to wait before crossing that are on the asphalt", survey.WaitsOnAsphalt.Percent, 0.5, "%");
        // The points are turned into text, y before x, so that they can be listed like the other
        // faults.
        Show(survey.PeopleOnAsphalt.ConvertAll(static at => $"{at.y:F5},{at.x:F5}"));
        Figures.AtLeast("crosswalks that are on their markings", survey.CrosswalksOnPaint.Percent, 98, "%");
        Figures.Tell("crossroads with lights", survey.LitCrosses.Percent, "%", $"of {survey.LitCrosses.Whole}");

        // The same object inspects both places, so its counts and times cover the two together.
        // Each Inspect checks the borders twice, with the tiles added in opposite orders, and both
        // passes count towards the share of linked ends and the traps.
        var world = new RoadsInWorld();
        world.Inspect(CityTile.Densest);
        world.Inspect(CityTile.At(11442, 5472));
        Figures.Show("errors while roads are added and removed", world.Errors, 0, "");
        Figures.AtLeast("road ends at borders that are connected to the next tile", world.LinkedBorderEnds.Percent, 95, "%");
        Figures.Show("ends of streets that cars can reach but not leave", world.Traps, 0, "");
        // The 20 in this text repeats RoadsInWorld.Rounds, which is private, so the two must be
        // changed together.
        Figures.Show("remains of four tiles that were added and removed 20 times", world.Leftovers, 0, "");
        // Each time is already the shortest of several trials for that frame, so the longest one
        // is less likely to come from a delay of the machine.
        Show("frame that adds road pieces", world.Adding);
        Show("frame that removes road pieces", world.Removing);
        Show("frame that closes streets that lead nowhere", world.Marking);
    }

    static void Show(string what, List<double> times)
    {
        // Max throws on an empty list, so at least one frame must have been timed.
        Figures.Show($"longest {what}", times.Max(), 3, "ms");
        Figures.Tell(
            "  median",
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
