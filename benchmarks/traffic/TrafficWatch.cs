/*
 * Run first lets traffic settle without watching, then steps it and passes the poses of all cars
 * to the watches. Show compares their totals with fixed limits, so it needs a Run before it.
 * Counts are divided by the car-minutes of the pace watch, which makes runs of different length
 * and size comparable.
 */
namespace Streethaul.Bench;

/// <summary>Runs traffic, and judges by the positions of the cars how well they drive.</summary>
sealed class TrafficWatch(TrafficWorld traffic, float frameTime)
{
    const float WarmUp = 60, SecondsPerCheck = 0.2f; // seconds

    readonly List<CarPose> poses = [];
    readonly PaceWatch pace = new();
    readonly LaneWatch lanes = new(traffic.Graph);
    readonly StopLineWatch stopLines = new(traffic.Entities);
    readonly OverlapWatch overlaps = new(traffic);
    int removed;

    public void Run(double minutes)
    {
        for (float time = 0; time < WarmUp; time += frameTime)
            Step();
        // Only the removals need a reset, because Step counts them during the warm-up too.
        removed = 0;
        // At 30 frames a second this is 6, at 10 it is 2. The minimum of 1 keeps the remainder
        // below from dividing by zero when a frame lasts longer than 0.4 s.
        var framesPerCheck = Math.Max((int)MathF.Round(SecondsPerCheck / frameTime), 1);
        for (var frame = 0; frame * frameTime < minutes * 60; frame++)
        {
            Step();
            CarPose.ReadAll(traffic, poses);
            pace.Update(poses, traffic.World.Time.ElapsedTime, frameTime);
            stopLines.Update(poses);
            // Pace and stop lines are followed in every frame, lanes and overlaps only at each
            // check.
            if (frame % framesPerCheck != 0)
                continue;
            lanes.Update(poses);
            overlaps.Update(poses);
        }
    }

    public void Show(string where)
    {
        Figures.AtLeast(where + "mean speed", pace.MeanKmh, 17, "km/h");
        Figures.Show(where + "time standing", pace.StandingPercent, 50, "%");
        Figures.Show(
            where + "collisions per 1,000 car-minutes",
            PerThousand(overlaps.New),
            traffic.IsOnWheels ? 60 : 20,
            "");
        if (overlaps.New > 0)
            Figures.Note("    " + string.Join(", ", overlaps.Kinds.Select(kind => $"{kind.Key} {kind.Value}")));
        Figures.Show(where + "stop lines passed at red", stopLines.AtRedPercent, 0.2, "%");
        Figures.Show(where + "time at more than 1.5 m from the lane", lanes.BesideLanePercent, 1.5, "%");
        Figures.Show(where + "cars that got lost, per 1,000 car-minutes", PerThousand(lanes.LostCars), 1, "");
        Figures.Show(where + "time in which cars moved less than 5 m in 90 s", pace.StuckPercent, 0.5, "%");
        Figures.Show(where + "stuck cars removed, per 1,000 car-minutes", PerThousand(removed), 25, "");
    }

    void Step()
    {
        traffic.Step(1, frameTime);
        removed += traffic.ReplaceCars();
    }

    /// <summary>
    /// For example, 3 events in 1,500 car-minutes give 2.
    /// </summary>
    double PerThousand(int count) => count * 1000 / pace.CarMinutes;
}
