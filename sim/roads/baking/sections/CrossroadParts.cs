/*
 * Place sorts the nodes of one junction by the ground square in which they lie, and registers a
 * segment for each square. An undivided junction is its own part, while one with inner sub nodes
 * gets new part entities and then stops being a segment itself. AddNode and AddSubNode fill the
 * parts through GetOrCreatePart, and RoadSections assigns the section only when they are complete.
 */
namespace Streethaul.Sim.Roads;

/// <summary>
/// Assigns junctions to their sections. A junction that covers several sections is divided into parts, with the nodes that lie in them.
/// </summary>
sealed class CrossroadParts(EntityManager entities, RoadScene scene, RoadSections sections)
{
    /// <summary>
    /// Parts of the junction being placed, by the hash of their square. Place clears it first, so
    /// that junctions never share a part.
    /// </summary>
    readonly Dictionary<int, Entity> parts = [];

    public void Place(Entity crossroad)
    {
        // The caller must have set PositionHash already, as it becomes the key of an undivided
        // junction.
        var data = entities.Read<CrossroadBakingData>(crossroad);
        parts.Clear();
        if (data.HasInnerSubNodes)
            foreach (var node in data.TrafficNodeScopes)
                AddNode(node, data);
        else
            parts[data.PositionHash] = crossroad;
        if (data.HasSubNodes)
            foreach (var node in data.TrafficNodeScopes)
                if (entities.TryRead(node, out TrafficNodeScopeBakingData scope))
                    foreach (var subNode in scope.SubNodes)
                        AddSubNode(subNode.Entity, data);

        foreach (var (hash, part) in parts)
        {
            // This adds the SegmentComponent that is read below, so it has to come first.
            sections.AddSegment(hash, part, entities.Read<CrossroadBakingData>(part).Position);
            ref var placed = ref entities.Write<CrossroadBakingData>(part);
            placed.SceneHashCode = scene.Id;
            placed.SectionIndex = entities.Read<SegmentComponent>(part).SectionIndex;
        }
        if (data.HasInnerSubNodes)
            StopBeingSegment(crossroad);
    }

    void AddNode(Entity node, in CrossroadBakingData crossroad)
    {
        if (!entities.TryRead(node, out TrafficNodeScopeBakingData scope))
            return;
        var part = GetOrCreatePart(scope.Position, crossroad);
        ref var data = ref entities.Write<CrossroadBakingData>(part);
        data.TrafficNodeScopes = [.. data.TrafficNodeScopes, node];
        data.HasSubNodes = crossroad.HasSubNodes;
        data.HasInnerSubNodes = crossroad.HasInnerSubNodes;
        // Only the reference to the part changes here, whereas a sub node gets both references set
        // to its part.
        entities.Write<TrafficNodeCrossroadRef>(node).RelatedSubCrossroadEntity = part;
    }

    void AddSubNode(Entity subNode, in CrossroadBakingData crossroad)
    {
        var position = entities.Read<LocalTransform>(subNode).Position;
        var part = GetOrCreatePart(position, crossroad);
        ref var data = ref entities.Write<CrossroadBakingData>(part);
        data.SubNodes = [.. data.SubNodes, subNode];
        // This is a running halving, not a mean, so later sub nodes count more. From 0, sub nodes
        // at 8 and 2 give 4 and then 3. The hash stays as it was.
        data.Position = (data.Position + position) / 2;
        entities.Write<TrafficNodeCrossroadRef>(subNode) = new TrafficNodeCrossroadRef
        {
            RelatedCrossroadEntity = part,
            RelatedSubCrossroadEntity = part
        };
    }

    Entity GetOrCreatePart(Vector3 position, in CrossroadBakingData crossroad)
    {
        var hash = scene.GetSectionHash(position);
        if (parts.TryGetValue(hash, out var part))
            return part;
        // The tag keeps parts out of the query for whole junctions, and the traffic node buffer
        // lets TrafficCrossroadPostConversionSystem find them.
        parts[hash] = part = entities.Create(ComponentType.Of<SegmentInitTag>(), ComponentType.Of<CrossroadSubSegmentTag>(),
            ComponentType.Of<DynamicBuffer<SegmentPedestrianNodeData>>(), ComponentType.Of<DynamicBuffer<SegmentTrafficNodeData>>());
        entities.Add(part, new CrossroadBakingData
        { InstanceId = crossroad.InstanceId, Position = position, PositionHash = hash, TrafficNodeScopes = [], SubNodes = [] });
        return part;
    }

    void StopBeingSegment(Entity crossroad)
    {
        // Without these components, lookups of the junction's section find nothing, and its parts
        // receive the traffic nodes instead.
        entities.Remove<SegmentInitTag>(crossroad);
        entities.Remove<SegmentComponent>(crossroad);
        entities.Remove<DynamicBuffer<SegmentPedestrianNodeData>>(crossroad);
        entities.Remove<DynamicBuffer<SegmentTrafficNodeData>>(crossroad);
    }
}
