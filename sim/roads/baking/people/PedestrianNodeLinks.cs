/*
 * Writes the weighted links of one authored node into its connection buffer. Add goes through the
 * neighbours, and FirstNodeTowards decides whether a link leads straight to the neighbour or to
 * the first of a chain of new sub nodes. CreateSubNode makes each of these, and SettingsOf
 * supplies the settings, with the weight total of the entity that they are for.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Creates the links of a baked pedestrian node, with further nodes along the long ones. The links refer to the neighbours' own entities.
/// <see cref="PedestrianSubNodeConversionSystem"/> replaces these by the entities to which pedestrians walk.
/// </summary>
sealed class PedestrianNodeLinks(SceneBaking baking, PedestrianNode node, Entity entity)
{
    readonly EntityManager entities = baking.Entities;

    /// <summary>Returns the sum of the weights of all links.</summary>
    public float Add()
    {
        entities.Add<DynamicBuffer<NodeConnectionDataElement>>(entity);
        float sumWeight = 0;
        foreach (var other in node.AutoConnectedPedestrianNodes.Concat(node.DefaultConnectedPedestrianNodes))
        {
            // A neighbour that is skipped adds no weight either.
            if (!other.Exists() || !other.Object.IsActiveInHierarchy || !node.CheckConnection(other) || !node.HasConnection(other))
                continue;
            // Each link stores the running sum, not its own weight: neighbours with weights 1, 2
            // and 4 are stored as 1, 3 and 7, and 7 is returned. The order of the links therefore
            // matters.
            sumWeight += other.PriorityWeight;
            Link(entity, FirstNodeTowards(other), sumWeight);
        }
        return sumWeight;
    }

    public static NodeSettingsComponent SettingsOf(PedestrianNode node, float sumWeight) => new()
    {
        NodeType = node.PedestrianNodeType,
        AllowedGroups = node.AllowedGroups,
        NodeShapeType = node.PedestrianNodeShapeType,
        Weight = node.PriorityWeight,
        SumWeight = sumWeight,
        CustomAchieveDistance = node.CustomAchieveDistance,
        CanSpawnInVision = node.CanSpawnInView,
        ChanceToSpawn = node.ChanceToSpawn,
        MaxPathWidth = node.MaxPathWidth,
        Height = node.Height,
        HasMovementRandomOffset = node.HasMovementRandomOffset,
    };

    void Link(Entity from, Entity to, float sumWeight) =>
        entities.Buffer<NodeConnectionDataElement>(from).Add(new NodeConnectionDataElement { ConnectedEntity = to, SumWeight = sumWeight });

    /// <summary>If there are links in both directions, the node with the smaller id creates the nodes along them.</summary>
    Entity FirstNodeTowards(PedestrianNode other)
    {
        var target = baking.EntityOf(other.Object, TransformUse.None);
        var isOneway = node.IsOneWayConnection(other);
        var count = node.TryToGetConnectionData(other)?.SubNodeCount ?? 0;
        // A one-way link gets its chain from this node, whatever the ids. In a two-way link
        // between ids 10 and 20, node 10 builds the chain, while node 20 links to node 10 directly
        // until PedestrianSubNodeConversionSystem redirects that link to the last sub node.
        if (count <= 0 || !isOneway && node.InstanceId >= other.InstanceId)
            return target;

        // The whole chain has to exist before the loop, because each sub node links forward to the
        // next one.
        Entity[] chain =
            [.. Enumerable.Range(0, count).Select(i => CreateSubNode(node.GetSubNodePosition(other.Transform.Position, i, count)))];
        for (var i = 0; i < count; i++)
        {
            var isLast = i == count - 1;
            var sumWeight = other.PriorityWeight;
            Link(chain[i], isLast ? target : chain[i + 1], sumWeight);
            // The way back is the second entry of the running sum. If the neighbour weighs 1 and
            // this node 2, the links store 1 and 3, and the settings below get 3. A one-way sub
            // node has only the first.
            if (!isOneway)
                Link(chain[i], i == 0 ? entity : chain[i - 1], sumWeight += node.PriorityWeight);
            entities.Add(chain[i], SettingsOf(node, sumWeight) with { NodeType = PedestrianNodeType.Default, CanSpawnInVision = false });
            entities.Add(
                chain[i],
                new PedestrianSubNodeBakingData { SourceEntity = entity, TargetEntity = target, Last = isLast, Oneway = isOneway });
        }
        return chain[0];
    }

    Entity CreateSubNode(Vector3 position)
    {
        var subNode = baking.CreateAdditional(node.Object);
        var transform = LocalTransform.At(position, Quaternion.Identity);
        entities.Add(subNode, transform);
        entities.Add(subNode, new LocalToWorld { Value = transform.ToMatrix() });
        // With this component the sub node is also found by the systems that place and finish
        // pedestrian nodes.
        entities.Add(subNode, new PedestrianNodeBakingData { Position = position });
        entities.Add(subNode, new NodeCapacityComponent { MaxAvailableCount = -1 });
        entities.Add(subNode, new NodeLightSettingsComponent { HasCrosswalk = true, CrosswalkIndex = -1 });
        entities.Add<NodeAvailableTag>(subNode);
        entities.Add<DynamicBuffer<NodeConnectionDataElement>>(subNode);
        return subNode;
    }
}
