/*
 * Fills the traffic node buffer of each junction or junction part from its baking data. For each
 * node scope, OnUpdate appends the right lanes and then the left ones, and after all scopes the
 * sub nodes. The lanes must exist by then, hence the order after TrafficNodeConversionSystem.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Gives every road piece the list of its traffic nodes.</summary>
[RunsAfter<TrafficNodeConversionSystem>]
public sealed class TrafficCrossroadPostConversionSystem : BakingSystem
{
    Query segments = null!;

    protected override void OnCreate()
    {
        segments = Entities.Query().All<CrossroadBakingData, DynamicBuffer<SegmentTrafficNodeData>>();
        RunsOnlyWith(segments);
    }

    protected override void OnUpdate()
    {
        foreach (var segment in segments.ToArray())
        {
            var crossroad = Entities.Read<CrossroadBakingData>(segment);
            var nodes = Entities.Buffer<SegmentTrafficNodeData>(segment);
            foreach (var node in crossroad.TrafficNodeScopes)
            {
                // A node without scope data contributes no lanes.
                if (!Entities.TryRead(node, out TrafficNodeScopeBakingData scope))
                    continue;
                foreach (var lane in scope.RightLaneEntities)
                    AddEntity(lane.Entity, nodes);
                foreach (var lane in scope.LeftLaneEntities)
                    AddEntity(lane.Entity, nodes);
            }
            foreach (var node in crossroad.SubNodes)
                AddEntity(node, nodes);
        }
    }

    void AddEntity(Entity entity, DynamicBuffer<SegmentTrafficNodeData> nodes)
    {
        // Entities marked for destruction are left out, so that the buffer does not refer to them.
        if (!Entities.Has<DestroyNodeEditorTag>(entity))
            nodes.Add(new SegmentTrafficNodeData { Entity = entity });
    }
}
