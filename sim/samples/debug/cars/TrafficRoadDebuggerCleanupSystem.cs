namespace Streethaul.Sim.Samples.Debug;

/// <summary>Forgets debuggers that have been unloaded.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficRoadDebuggerCleanupSystem : BeginSimulationSystemBase
{
    TrafficRoadSpawnDebuggerSystem debuggers = null!;
    Query gone = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        debuggers = World.GetOrCreate<TrafficRoadSpawnDebuggerSystem>();
        RunsOnlyWith(gone = Entities.Query().All<TrafficRoadDebuggerCleanup>().Absent<TrafficRoadDebuggerInfo>());
    }

    protected override void OnUpdate()
    {
        foreach (Entity debugger in gone.ToArray())
        {
            debuggers.RemoveDebugger(debugger);
            GetCommandBuffer().Remove<TrafficRoadDebuggerCleanup>(debugger);
        }
    }
}
