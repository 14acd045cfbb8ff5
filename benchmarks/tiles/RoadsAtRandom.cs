/*
 * Plays one job after another until enough time was spent on the road, and keeps moving the point
 * around which TrafficManager has its roads. PlayJob calls OnFrame, which counts the time, calls
 * MoveRoads when a stay is over, and calls Update once a change of roads has ended. Time, cars and
 * dead links add up over all jobs, and Show reports them after Run.
 */
using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Shell;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>Adds and removes the roads of whole tiles at random, under the full traffic of a drive.</summary>
sealed class RoadsAtRandom : IDisposable
{
    const int High = 3;

    /// <summary>
    /// Roads exist around a point that is moved at random, by at most this many metres from the truck along both axes. Most of the time the
    /// truck's own tile keeps its roads.
    /// </summary>
    const int Farthest = 1800;

    const int ShortestStay = 2, LongestStay = 14; // seconds

    readonly SelfPlayedGame game = new(eLocation.Copenhagen, seed: 1);
    readonly Random random = new(1);
    readonly HashSet<string> deadLinks = [];
    readonly List<double> cars = [];
    /// <summary>
    /// Both are in seconds of game time. A stay of 0 at the start makes the first frame on the road
    /// move the roads.
    /// </summary>
    double seconds, stay;
    bool isChanging;
    int changes;

    public RoadsAtRandom()
    {
        var graphics = GraphicsSettings.Of(game.Host);
        graphics.Quality = High;
        graphics.IsFixed = true;
    }

    EntityManager Entities => game.Host.EntityWorld!.Entities;

    public void Run(double minutes)
    {
        while (seconds < minutes * 60)
            if (game.PlayJob(onPreparedRoute: false, () => OnFrame(minutes)) is null)
                throw new InvalidOperationException("The game is stuck.");
    }

    void OnFrame(double minutes)
    {
        // Between drives all counters stand still, and isChanging keeps its value, so a change
        // that ends meanwhile is noticed in the first frame of the next drive.
        if (!TimedGame.IsOnRoad)
            return;
        seconds += SelfPlayedGame.FrameTime;
        // Ending the job lets PlayJob return, so that the loop in Run can see that the time is up.
        if (seconds >= minutes * 60)
            MissionVisualizationManager.instance!.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
        stay -= SelfPlayedGame.FrameTime;
        if (stay < 0)
        {
            // The upper bound is exclusive, so a stay lasts 2 to 13 whole seconds.
            stay = random.Next(ShortestStay, LongestStay);
            MoveRoads();
        }
        // Only the step from busy to idle counts: true, true, false in three frames calls Update
        // once, in the third.
        var wasChanging = isChanging;
        isChanging = game.Host.Service<ITrafficRoads>()!.InProgress;
        if (wasChanging && !isChanging)
            Update();
        cars.Add(Entities.Query().All<TrafficTag, LocalTransform>().Off<PooledEventTag>().Count);
    }

    void MoveRoads()
    {
        var manager = TrafficManager.instance!;
        var truck = game.Host.FindAll<PalloweCarController>().Single().Transform.Position;
        // The manager gets the transform of a new object, since setting the position of the
        // truck's own would move the truck itself.
        manager.truck = manager.Object.Scene.Create("Place with roads").Transform;
        // The offset starts from where the truck is now, not from the last place, so the offsets
        // don't add up.
        manager.truck.Position = truck + new Vector3(random.Next(-Farthest, Farthest), 0, random.Next(-Farthest, Farthest));
    }

    void Update()
    {
        changes++;
        deadLinks.UnionWith(DeadLinks.In(Entities));
    }

    public void Show()
    {
        // Average and Max throw on an empty list, so at least one frame on the road must have been
        // counted.
        Figures.Tell(
            "tiles whose roads were added or removed at random",
            changes,
            "",
            $"in {seconds / 60:0} minutes under {cars.Average():0} cars, at most {cars.Max()}");
        Figures.ShowCases("links to removed entities and paths", deadLinks);
        Figures.ShowCases("errors in the log", game.Host.LogLines.Errors);
    }

    public void Dispose() => game.Dispose();
}
