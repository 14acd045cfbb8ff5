/*
 * Drives RuntimeRawSceneManager through a simulated host to check how road records are reused
 * while streets come and go. Start loads a scene with one road manager and the requested number of
 * builders, then steps the host until the manager is initialised. The tests build small crossings
 * with Cross, remove them through the manager and build again. Nothing advances between steps of
 * the host, so StepWhile carries the waiting for asynchronous results.
 */
using System.Diagnostics;
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class RuntimeRawSceneManagerTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Records of removed streets are reused for new ones, also while a worker builds. A failed build must not lose any.
    /// </summary>
    [Fact]
    public async Task Streets_are_added_and_removed_without_running_out_of_records()
    {
        var builder = Start(builders: 1)[0];
        var manager = RuntimeRoadManagerCustom.Instance!;
        var here = builder.CreateRoads(Cross(100));
        StepWhile(() => manager.InProgress);
        // Rounds 2 to 11 make ten failed builds, hence the ten errors expected below. With the
        // first and last crossing, twelve crossings of five pieces are built, far more than the
        // SegmentPoolSize of 20, so removed records have to come back.
        for (var round = 2; round < 12; round++)
        {
            builder.CreateRoadsAsyncTask([new([]) { Waypoints = null! }], _ => Assert.Fail("Nothing was built."), 0);
            List<RuntimeSegmentCustom>? next = null;
            builder.CreateRoadsAsyncTask(Cross(round * 100), built => next = built, addSegmentPerIteration: 2);
            // The old streets go while the new ones are still being built, so records are returned
            // in the middle of a build.
            manager.RemoveSegments(here);
            StepWhile(() => next is null);
            here = next!;
            Assert.Equal(5, here.Count);
        }
        // The last failure is only logged once the roads built at the same time are added.
        StepWhile(() => host.LogLines.Errors.Length < 10);
        Assert.Equal(10, host.LogLines.Errors.Length);
        Assert.All(host.LogLines.Errors, error => Assert.StartsWith("Roads can't be built", error));

        // A caller that awaits the roads gets the exception, and nothing is logged.
        var failing = builder.CreateRoadsAsync([new([]) { Waypoints = null! }], 0);
        var last = builder.CreateRoadsAsync(Cross(1200), addSegmentPerIteration: 2);
        StepWhile(() => !last.IsCompleted || !failing.IsCompleted);
        Assert.Equal(5, (await last).Count);
        Assert.True(failing.IsFaulted);
        Assert.Equal(10, host.LogLines.Errors.Length);
    }

    /// <summary>Each builder used to take all removed streets apart, also those of others and those that were there again.</summary>
    [Fact]
    public void Builders_only_reuse_their_own_streets()
    {
        var builders = Start(builders: 2);
        var manager = RuntimeRoadManagerCustom.Instance!;
        // The first five pieces are built without any builder, so no builder may take them apart.
        // The other five belong to the first builder.
        List<RuntimeSegmentCustom> own = RawRoadBuild.Run(Settings, Cross(100)), lasting = [.. own, .. builders[0].CreateRoads(Cross(200))];
        StepWhile(() => manager.InProgress);
        var paths = own.Sum(road => road.AllPaths.Count);
        for (var round = 0; round < 2; round++)
        {
            // Removing and adding at once leaves the pieces in use although they have been
            // reported as removed. A builder that trusted the earlier removal would reuse them
            // here.
            manager.RemoveSegments(lasting);
            manager.AddSegmentsSync(lasting);
            List<RuntimeSegmentCustom> roads = [.. lasting];
            foreach (var builder in builders)
            {
                roads.AddRange(builder.CreateRoads(Cross(300)));
                StepWhile(() => manager.InProgress);
            }
            // Ten lasting pieces and five new ones from each of the two builders make 20. A record
            // handed out twice would lower the distinct count.
            Assert.Equal(20, roads.Distinct().Count());
            Assert.Equal(paths, own.Sum(road => road.AllPaths.Count));
            manager.RemoveSegments(roads);
            // The second removal of the same roads must not hand their records back twice, which
            // the next round would show as duplicates.
            manager.RemoveSegments(roads);
        }
        Assert.Equal([], host.LogLines.Errors);
    }

    List<RuntimeRawSceneManager> Start(int builders)
    {
        List<RuntimeRawSceneManager> started = [];
        host.Load("Town", scene =>
        {
            scene.Create("roads").Add<RuntimeRoadManagerCustom>();
            for (var i = 0; i < builders; i++)
                started.Add(scene.Create("builder").Add<RuntimeRawSceneManager>(builder => builder.settings = Settings));
        });
        var entities = DefaultWorldHolder.Of(host).Entities;
        entities.Add(entities.Create(), new PathGraphReference());
        StepWhile(() => !RuntimeRoadManagerCustom.Instance!.Init);
        return started;
    }

    static RawRoadSettings Settings =>
        new() { LightStateContainer = new SharedLightStateContainer(), ObjectPoolSize = 400, SegmentPoolSize = 20 };

    /// <summary>
    /// Two streets of 80 units that cross at (x, 0, 50). The tests expect five pieces from them.
    /// </summary>
    static List<RoadSceneUtils.RawPathData> Cross(float x) =>
        [new([new(x, 0, 10), new(x, 0, 90)]), new([new(x - 40, 0, 50), new(x + 40, 0, 50)])];

    /// <summary>
    /// The limit is real time, not simulated time, so a condition that never changes fails the test
    /// instead of hanging it.
    /// </summary>
    void StepWhile(Func<bool> condition)
    {
        var patience = Stopwatch.StartNew();
        while (condition())
        {
            Assert.True(patience.Elapsed < TimeSpan.FromSeconds(60));
            host.Step(1 / 60f);
        }
    }
}
