/*
 * Registers loaded debuggers under the hash of their position, then disables
 * TrafficRoadDebuggerInit so that each is handled once.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Debug;

/// <summary>Registers debuggers that were loaded.</summary>
[CreatedOnRequest]
[RunsIn<InitializationSystemGroup>]
public sealed class TrafficRoadDebuggerInitSystem : EndInitSystemBase
{
    TrafficRoadSpawnDebuggerSystem debuggers = null!;
    Query loaded = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        debuggers = World.GetOrCreate<TrafficRoadSpawnDebuggerSystem>();
        RunsOnlyWith(
            loaded = Entities.Query().All<TrafficRoadDebuggerInit, TrafficRoadDebuggerInfo, DynamicBuffer<DebugRoadLaneElement>>());
    }

    protected override void OnUpdate()
    {
        // With streaming, a road may come back with a new debugger entity at the old position,
        // which must replace the earlier one. Without the singleton this is false, and a duplicate
        // hash is reported.
        var isStreamed = Entities.TryGetSingleton(out RoadStreamingConfigReference streaming) && streaming.Config.StreamingIsEnabled;
        foreach (var debugger in loaded.ToArray())
        {
            debuggers.AddDebugger(debugger, allowOverwrite: isStreamed);
            GetCommandBuffer().SetEnabled<TrafficRoadDebuggerInit>(debugger, false);
        }
    }
}
