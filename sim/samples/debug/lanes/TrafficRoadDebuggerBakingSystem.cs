/*
 * Resolves the node and lane index that TrafficRoadDebuggerBaker stored into lane entities, and
 * fills each debugger's DebugRoadLaneElement buffer with them. The section is joined last, because
 * it is taken from the first lane in that buffer.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Debug;

/// <summary>Looks up the entities of the debuggers' lanes. It runs after the systems that create them.</summary>
[RunsAfter<TrafficNodeConversionSystem>]
[RunsAfter<TrafficCrossroadPostConversionSystem>]
public sealed class TrafficRoadDebuggerBakingSystem : BakingSystem
{
    Query debuggers = null!;

    protected override void OnCreate() => RunsOnlyWith(debuggers = Entities.Query().All<TrafficRoadDebuggerInfoBakingData>());

    protected override void OnUpdate()
    {
        foreach (var debugger in debuggers.ToArray())
        {
            foreach (var lane in Entities.Read<TrafficRoadDebuggerInfoBakingData>(debugger).DataOfLanes)
                AddLane(debugger, lane);
            JoinSection(debugger);
        }
    }

    /// <summary>
    /// Skipped lanes leave no gap: if the first of three fails, the second gets index 0.
    /// </summary>
    void AddLane(Entity debugger, in DebugRoadLaneData lane)
    {
        // A node without scope data yields an empty list, so the check below rejects every index.
        // With two lanes, 0 and 1 pass, while -1 and 2 are reported.
        var lanes = Entities.TryRead(lane.NodeScopeEntity, out TrafficNodeScopeBakingData scope)
            ? scope.GetLaneEntities(lane.External)
            : [];
        if (lane.LaneIndex < 0 || lane.LaneIndex >= lanes.Length)
        {
            Log.Info("TrafficRoadDebuggerBakingSystem. A chosen path doesn't start on a lane, so no test car can be spawned there.");
            return;
        }
        // Spawned stays false, so that a SpawnOnce lane can still have its one car.
        Entities.Buffer<DebugRoadLaneElement>(debugger).Add(new DebugRoadLaneElement
        {
            IdleCar = lane.IdleCar,
            SpawnOnce = lane.SpawnOnce,
            NormalizedPathPosition = lane.NormalizedPathPosition,
            SpawnDelay = lane.SpawnDelay,
            SpawnCarModel = lane.SpawnCarModel,
            LocalPathIndex = lane.LocalPathIndex,
            TrafficNodeEntity = lanes[lane.LaneIndex].Entity,
        });
    }

    /// <summary>The debugger is loaded and unloaded together with its first lane.</summary>
    void JoinSection(Entity debugger)
    {
        // Without a resolved lane, or if its node has no section, the debugger is given none here.
        var lanes = Entities.Buffer<DebugRoadLaneElement>(debugger);
        if (lanes.Length > 0 && Entities.TryRead(lanes[0].TrafficNodeEntity, out SceneSection section))
            Entities.Add(debugger, section);
    }
}
