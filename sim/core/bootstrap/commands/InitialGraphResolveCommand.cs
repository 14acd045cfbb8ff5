/*
 * Works in three steps whose order matters: the road graph singleton must exist before the
 * resolver starts, and no entity may still match SegmentInitTag when streaming is decided. Neither
 * wait has a time limit, so the routine stays here until its condition holds.
 */
using System.Collections;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim;

/// <summary>Waits for the road graph and connects its paths to their nodes. Then starts road streaming, if it is enabled.</summary>
sealed class InitialGraphResolveCommand(EntityWorld world, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    protected override IEnumerator InternalRoutine()
    {
        while (!world.Entities.HasSingleton<PathGraphSystem.Singleton>())
            yield return null;
        var resolver = world.GetOrCreate<TrafficNodeResolverSystem>();
        resolver.Initialize();
        resolver.Enabled = true;
        var unresolved = world.Entities.Query().All<SegmentInitTag>();
        while (!unresolved.IsEmpty)
            yield return null;
        // The resolver stays enabled only together with streaming. If the config is missing or
        // streaming is off, its work ends with the initial segments.
        if (world.TryToGetConfig(out RoadStreamingConfigReference streaming) && streaming.Config.StreamingIsEnabled)
        {
            world.CreateAndAddSystemUnmanaged<TrafficRoadStreamingSystem>();
            world.CreateAndAddSystemUnmanaged<TrafficRoadUnloadSystem>();
        }
        else
            resolver.Enabled = false;
    }
}
