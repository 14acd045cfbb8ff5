/*
 * Steps a run frame by frame and gathers costs, changes in view, street holes, overlapping
 * surfaces and leftover memory while a city is shown. Step drives everything: a new city manager
 * goes through Begin, each counted frame updates the figures, and every few seconds
 * CheckSurroundings does the slower searches. Report comes after the last Step and prints the
 * results of all drives together.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Visual;

namespace Streethaul.Bench;

/// <summary>Checks the city that the player sees during a drive, and compares the results with their limits.</summary>
sealed class PictureWatch(CityRun run)
{
    /// <summary>Seconds between two detailed checks of the surroundings.</summary>
    const float SecondsPerCheck = 4;

    readonly List<FrameCost> frames = [];
    readonly List<Vector3> holes = [];
    readonly Appearances appearances = new();
    readonly Leftovers leftovers = new();
    List<Overlaps.Overlap> worstOverlaps = [];
    /// <summary>
    /// Weak, because a strong reference here could itself keep an earlier city in memory and spoil
    /// what leftovers measures.
    /// </summary>
    WeakReference city = new(null);
    Vector3 lastPlace;
    float untilCheck, metres;
    int mostDrawCalls;

    /// <summary>Seconds of game time, without garage and loading.</summary>
    public float Seconds => frames.Count * run.FrameTime;
    /// <summary>
    /// Counts cities begun, including the one still being driven through.
    /// </summary>
    public int Drives { get; private set; }

    public void Step()
    {
        // Read before the step, since the step may finish loading or end the job. A frame counts
        // only if the city is shown both before and after it.
        var wasShown = Shown() is not null;
        var frame = run.Step();
        if (!wasShown || Shown() is not { } manager || Camera.Main is not { } camera)
            return;
        if (city.Target != manager)
            Begin(manager, camera);
        // Comes before the uses of Seconds, which is derived from the number of frames.
        frames.Add(frame);
        mostDrawCalls = Math.Max(mostDrawCalls, run.DrawCalls);
        appearances.Update(manager, camera, Seconds);
        untilCheck -= run.FrameTime;
        if (untilCheck <= 0)
            CheckSurroundings(manager, camera.Transform.Position);
    }

    /// <summary>
    /// Returns null while the loading screen hides the city: until it is first filled, and when it is removed after a job.
    /// </summary>
    static FeatureProximityVisualizationManager? Shown() =>
        VisualizationManager.instance is FeatureProximityVisualizationManager { IsFirstFillOver: true } manager
        && Shell.MissionVisualizationManager.instance is not { terminating: true } ? manager : null;

    void Begin(FeatureProximityVisualizationManager manager, Camera camera)
    {
        city = new(manager);
        // Starts from the new city's camera, so that the jump between two jobs adds nothing to
        // metres.
        lastPlace = camera.Transform.Position;
        untilCheck = SecondsPerCheck;
        Drives++;
        appearances.Begin(manager);
        leftovers.Begin(manager);
    }

    void CheckSurroundings(FeatureProximityVisualizationManager manager, Vector3 place)
    {
        untilCheck = SecondsPerCheck;
        metres += Vector3.Distance(place, lastPlace);
        lastPlace = place;
        // A hole still within reach at the next check is added again, so the count is of findings,
        // not places. At 90 km/h the camera moves 100 m between checks, and the search reaches 150
        // m.
        holes.AddRange(StreetHoles.Around(manager.Object, place));
        var overlaps = Overlaps.Around(manager.Object, place, 100);
        // Keeps the one check with the largest total area instead of adding up checks.
        if (overlaps.Sum(o => o.SquareMetres) > worstOverlaps.Sum(o => o.SquareMetres))
            worstOverlaps = overlaps;
        leftovers.Update(Seconds);
    }

    public void Report()
    {
        Figures.Note($"{Seconds:0} s, {metres / 1000:0.0} km, {leftovers.TilesSeen} tiles, {Drives} drive(s)");
        ReportFrames();
        Figures.Show("holes in the streets", holes.Count, 0, "");
        if (holes.Count > 0)
            Figures.Note($"  such as {string.Join(", ", holes.Distinct().Take(4))}");
        Figures.Show("largest area near the truck on which two surfaces flicker", worstOverlaps.Sum(o => o.SquareMetres), 1, "m²");
        foreach (var kind in worstOverlaps.GroupBy(o => o.Between))
            Figures.Note($"  {kind.Key}: {kind.Sum(o => o.SquareMetres):0.0} m², most at {kind.MaxBy(o => o.SquareMetres).Place}");
        appearances.Report();
        leftovers.Report();
    }

    void ReportFrames()
    {
        var work = Figures.Median(frames.Select(f => f.Whole));
        Figures.Show("work of the main thread in the median frame", work, 4, "ms");

        var screen = 1000 * run.FrameTime;
        var longest = frames.MaxBy(f => f.Whole);
        Figures.Show($"longest frame, relative to the {screen:0.0} ms of a frame on the screen", longest.Whole / screen, 3, "");
        Figures.Note($"  {longest.Largest.Work:0.0} ms {FrameCosts.NameOf(longest.Largest.By)}, "
            + $"{longest.Drawing.Work:0.0} ms drawing, {longest.Pause:0.0} ms collecting");
        // Looks only at frames whose largest piece of work belongs to the city, and leaves out
        // compiling. With frames of 33.3 ms, the limit of 0.5 allows 16.7 ms.
        var city = frames.Where(f => f.Largest.By is Type { Namespace: "Streethaul.Visual" or "Streethaul.Splines" })
            .Max(f => f.Largest.Work - f.Largest.Compiling);
        Figures.Show("longest piece of work on the city, relative to a frame on the screen", city / screen, 0.5, "");
        Figures.Show("most draw calls", mostDrawCalls, 400, "");
    }
}
