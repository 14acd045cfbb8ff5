/*
 * Drops the lane queue of an unloaded debugger. Its hash stays registered, but GetDebugger returns
 * Entity.Null for it.
 */
namespace Streethaul.Sim.Samples.Debug;

/// <summary>Unregisters debuggers that were unloaded.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficRoadDebuggerCleanupSystem : CleanupSystem<TrafficRoadDebuggerCleanup>
{
    TrafficRoadSpawnDebuggerSystem debuggers = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        debuggers = World.GetOrCreate<TrafficRoadSpawnDebuggerSystem>();
    }

    /// <summary>
    /// The cleanup component outlives the entity, so a holder without TrafficRoadDebuggerInfo has
    /// been unloaded.
    /// </summary>
    protected override Query Choose(Query holders) => holders.Absent<TrafficRoadDebuggerInfo>();

    protected override void Release(Entity holder, TrafficRoadDebuggerCleanup _) => debuggers.RemoveDebugger(holder);
}
