using System.Collections;
using System.Collections.Concurrent;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Turns the centre lines of streets into roads of the running city. Create the first ones after the road manager's `Init`.
/// </summary>
public sealed class RuntimeRawSceneManager : SceneComponent
{
    /// <summary>The pool's sizes are used once, when the component wakes.</summary>
    public RawRoadSettings settings = new();

    /// <summary>
    /// Changes new roads before they are added to the city, for example their walkways. It also gets the centre lines. It may be called on
    /// any thread.
    /// </summary>
    public Action<List<RuntimeSegmentCustom>, IReadOnlyList<List<Vector3>>>? finish;

    /// <summary>The roads whose records belong to the pool.</summary>
    readonly HashSet<RuntimeSegmentCustom> built = [];

    /// <summary>
    /// Roads that were removed from the city, also those of others. The next build returns the records of its own ones to the pool.
    /// </summary>
    readonly ConcurrentQueue<RuntimeSegmentCustom> removed = [];
    readonly Lock oneBuildAtATime = new();
    RuntimeGenerationPool? runtimePool;
    RuntimeRoadManagerCustom? roadManager;

    public static RuntimeRawSceneManager? Instance => Host.Current?.Service<RuntimeRawSceneManager>();

    /// <summary>Earlier than all components that create roads.</summary>
    public override int Order => -9000;

    protected override void Wake()
    {
        Host.SetService(this);
        if (settings.ObjectPoolSize > 0)
            runtimePool = new RuntimeGenerationPool(
                settings.ObjectPoolSize,
                settings.ObjectPoolSize,
                settings.ObjectPoolSize,
                settings.SegmentPoolSize);
        if (settings.LightStateContainer is null)
            Log.Error("RuntimeRawSceneManager. <b>LightStateContainer</b> is null. Assign any light state container.");
    }

    protected override void FirstFrame()
    {
        if (runtimePool is null)
            return;
        roadManager = RuntimeRoadManagerCustom.Instance;
        if (roadManager is not null)
            roadManager.OnRemoved += RuntimeRoadManagerCustom_OnRemoved;
    }

    protected override void Removed()
    {
        if (roadManager is not null)
            roadManager.OnRemoved -= RuntimeRoadManagerCustom_OnRemoved;
        if (Instance == this)
            Host.SetService<RuntimeRawSceneManager>(null);
    }

    void RuntimeRoadManagerCustom_OnRemoved(List<RuntimeSegmentCustom> segments) => segments.ForEach(removed.Enqueue);

    /// <summary>Returns the new roads, which are added to the city in one of the next frames.</summary>
    public List<RuntimeSegmentCustom> CreateRoads(List<RoadSceneUtils.RawPathData> paths)
    {
        var segments = CreateRoadsInternal(paths);
        RuntimeRoadManagerCustom.Instance!.AddSegments(segments);
        return segments;
    }

    /// <summary>Builds on a worker thread and adds this many road pieces a frame, or all at once if the number is below 1.</summary>
    public Task<List<RuntimeSegmentCustom>> CreateRoadsAsync(List<RoadSceneUtils.RawPathData> paths, int addSegmentPerIteration)
    {
        var complete = new TaskCompletionSource<List<RuntimeSegmentCustom>>();
        StartRoutine(WaitForSegmentDataGeneration(paths, complete.SetResult, complete.SetException, addSegmentPerIteration));
        return complete.Task;
    }

    /// <summary>Like <see cref="CreateRoadsAsync"/>, but with a callback, which isn't called if the build fails.</summary>
    public void CreateRoadsAsyncTask(
        List<RoadSceneUtils.RawPathData> paths,
        Action<List<RuntimeSegmentCustom>>? onResult,
        int addSegmentPerIteration) =>
        StartRoutine(
            WaitForSegmentDataGeneration(paths, onResult, error => Log.Error($"Roads can't be built: {error}"), addSegmentPerIteration));

    IEnumerator WaitForSegmentDataGeneration(List<RoadSceneUtils.RawPathData> paths, Action<List<RuntimeSegmentCustom>>? onResult,
        Action<Exception> onError, int addSegmentPerIteration)
    {
        var manager = RuntimeRoadManagerCustom.Instance!;
        var build = Workers.Run(() => CreateRoadsInternal(paths));
        while (!build.IsCompleted || manager.InProgress)
            yield return null;
        if (build.Exception is { } unbuilt)
        {
            onError(unbuilt.InnerException!);
            yield break;
        }
        var adding = manager.AddSegmentsBatchedAsync(build.Result, null, addSegmentPerIteration);
        yield return adding;
        if (adding.Exception is { } unadded)
        {
            // Nobody gets to know the pieces that were added, so nobody else could remove them.
            manager.RemoveSegments(build.Result);
            onError(unadded.InnerException!);
        }
        else
            onResult?.Invoke(build.Result);
    }

    /// <summary>Gives the records of a road back to the pool. Only for roads that were never added to the city.</summary>
    /// <param name="onlyInternalObjects">Keeps the road itself with its nodes.</param>
    public void ClearSegment(RuntimeSegmentCustom segment, bool onlyInternalObjects)
    {
        lock (oneBuildAtATime)
        {
            if (segment.NodeCount == 0)
                return; // It was given back before.
            if (!onlyInternalObjects)
                built.Remove(segment);
            runtimePool?.RecycleSegment(segment, onlyInternalObjects);
        }
    }

    /// <summary>Builds roads without adding them, so that lights and speeds can still be changed. Can be called on any thread.</summary>
    public List<RuntimeSegmentCustom> CreateRoadsInternal(List<RoadSceneUtils.RawPathData> paths)
    {
        var roads = Build(paths);
        finish?.Invoke(roads, [.. paths.Select(static path => path.Waypoints)]);
        return roads;
    }

    List<RuntimeSegmentCustom> Build(List<RoadSceneUtils.RawPathData> paths)
    {
        if (runtimePool is not { } pool)
            return RawRoadBuild.Run(settings, paths);
        lock (oneBuildAtATime)
        {
            while (removed.TryDequeue(out var segment))
                // Others may have added it to the city again.
                if (segment.TakenPaths is null && built.Remove(segment))
                    pool.RecycleSegment(segment, onlyInternalObjects: false);
            try
            {
                var roads = RawRoadBuild.Run(settings, paths, pool);
                built.UnionWith(roads);
                return roads;
            }
            catch
            {
                pool.Fill();
                throw;
            }
        }
    }
}
