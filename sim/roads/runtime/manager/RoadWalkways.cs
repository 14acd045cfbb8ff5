using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Manages the pedestrian nodes of runtime roads, and the links between them.</summary>
/// <param name="sharesNodes">
/// Whether two pieces share the nodes beside their joint, which is the place where they meet. Otherwise, these nodes are linked.
/// </param>
sealed class RoadWalkways(EntityManager entities, RoadLights lights, bool sharesNodes)
{
    readonly List<Entity> linked = [], linkedByOther = [];
    readonly UsedBuffers<NodeConnectionDataElement> usedBuffers = new(entities);

    /// <summary>
    /// The two sides of the road at each joint, by the <see cref="TrafficNodeData.CrosswalkIndex"/> of the ends that meet.
    /// </summary>
    readonly List<RoadSide[]> sides = [];
    int pedestrianNodeIndex;

    /// <summary>Gives each node an entity.</summary>
    public void Add(RuntimeSegmentCustom segment)
    {
        foreach (var node in segment.PedestrianNodes)
            Add(node);
    }

    /// <summary>Call this when all nodes have their entities.</summary>
    public void Connect(RuntimeSegmentCustom segment)
    {
        foreach (var node in segment.PedestrianNodes)
        {
            FindLinks(node, linked);
            foreach (var other in linked)
                PedestrianNodeEntityUtils.AddConnectedEntity(entities, node.Entity, other, weight: 1, checkDuplicates: true);
            foreach (var other in NeighboursOf(node))
                if (other.Owner != node.Owner)
                    LinkBack(other, node.Entity);
            var neighbour = FindNeighbour(node);
            if (neighbour == Entity.Null)
                continue;
            PedestrianNodeEntityUtils.AddConnectedEntity(entities, node.Entity, neighbour, weight: 1, checkDuplicates: true);
            PedestrianNodeEntityUtils.AddConnectedEntity(entities, neighbour, node.Entity, weight: 1, checkDuplicates: true);
        }
    }

    /// <summary>Links a node with a new one. Its own piece may have been connected when the new node had no entity yet.</summary>
    void LinkBack(PedestrianNodeData node, Entity added)
    {
        if (node.Entity == Entity.Null)
            return;
        FindLinks(node, linkedByOther);
        if (linkedByOther.Contains(added))
            PedestrianNodeEntityUtils.AddConnectedEntity(entities, node.Entity, added, weight: 1, checkDuplicates: true);
    }

    /// <summary>Removes a node that belongs to no road.</summary>
    public void Remove(PedestrianNodeData node)
    {
        Unlink(node, leaving: [], cut: []);
        Remove(node, destroyed: []);
    }

    public bool RemoveCustomConnection(PedestrianNodeData a, PedestrianNodeData b)
    {
        if (!a.RemoveCustomConnection(b))
            return false;
        if (a.Entity == Entity.Null || b.Entity == Entity.Null)
            return true;
        PedestrianNodeEntityUtils.RemoveConnectedEntity(entities, a.Entity, b.Entity);
        PedestrianNodeEntityUtils.RemoveConnectedEntity(entities, b.Entity, a.Entity);
        return true;
    }

    /// <summary>Call this before the joints are removed.</summary>
    /// <param name="leaving">All pieces that are removed together.</param>
    /// <param name="destroyed">Gets the removed entities.</param>
    /// <param name="cut">Gets the removed links between entities that stay.</param>
    public void Remove(
        RuntimeSegmentCustom segment,
        HashSet<RuntimeSegmentCustom> leaving,
        HashSet<Entity> destroyed,
        HashSet<EntityPair> cut)
    {
        foreach (var node in segment.PedestrianNodes)
            Unlink(node, leaving, cut);
        foreach (var node in segment.PedestrianNodes)
            Remove(node, destroyed);
    }

    public void Add(PedestrianNodeData node)
    {
        node.RuntimeID = pedestrianNodeIndex++;
        var side = SideOf(node);
        if (side is not null && side.Records[PieceOf(node)] is null)
        {
            side.Records[PieceOf(node)] = node;
            if (side.Node == Entity.Null)
                side.Node = Create(node);
            node.Entity = side.Node;
            UpdateLight(node, side);
        }
        else
            node.Entity = Create(node);
    }

    void Remove(PedestrianNodeData node, HashSet<Entity> destroyed)
    {
        if (node.Entity == Entity.Null)
            return;
        var entity = node.Entity;
        node.Entity = Entity.Null;
        if (SideOf(node) is { } side && side.Node == entity)
        {
            var piece = PieceOf(node);
            side.Records[piece] = null;
            if (side.Records[1 - piece] is { } remaining)
            {
                UpdateLight(remaining, side);
                return;
            }
            side.Node = Entity.Null;
        }
        destroyed.Add(entity);
        usedBuffers.TakeFrom(entity);
        entities.Destroy(entity);
    }

    /// <summary>
    /// Removes links that would outlive the piece: those that the game has added, those of walkways that lead on into another piece, the
    /// one from the neighbouring piece, and those of a shared node that the neighbouring piece doesn't need.
    /// </summary>
    void Unlink(PedestrianNodeData node, HashSet<RuntimeSegmentCustom> leaving, HashSet<EntityPair> cut)
    {
        for (var i = (node.CustomConnectedNodes?.Count ?? 0) - 1; i >= 0; i--)
            if (node.CustomConnectedNodes![i] is var other && (other.Owner is null || !leaving.Contains(other.Owner)))
                RemoveCustomConnection(node, other);
        foreach (var other in NeighboursOf(node))
            if (other.Owner != node.Owner && other.Entity != Entity.Null)
                PedestrianNodeEntityUtils.RemoveConnectedEntity(entities, other.Entity, node.Entity);
        var neighbour = FindNeighbour(node);
        if (neighbour != Entity.Null)
            PedestrianNodeEntityUtils.RemoveConnectedEntity(entities, neighbour, node.Entity);
        if (node.Entity == Entity.Null || SideOf(node) is not { } side || side.Node != node.Entity)
            return;
        if (side.Records[1 - PieceOf(node)] is not { } remaining)
            return;
        FindLinks(node, linked);
        FindLinks(remaining, linkedByOther);
        foreach (var other in linked)
        {
            if (linkedByOther.Contains(other))
                continue;
            PedestrianNodeEntityUtils.RemoveConnectedEntity(entities, node.Entity, other);
            cut.Add(new EntityPair(node.Entity, other));
        }
    }

    /// <summary>The neighbouring piece's node at the same place, or none if both pieces share a node.</summary>
    Entity FindNeighbour(PedestrianNodeData node) =>
        !sharesNodes && node.Owner?.GetConnectedNode(node) is { ConnectedExternalNode: { CrosswalkIndex: not -1 } next } trafficNode
            ? Side(next, !IsRight(node, trafficNode)).Node
            : Entity.Null;

    void FindLinks(PedestrianNodeData node, List<Entity> links)
    {
        links.Clear();
        foreach (var other in NeighboursOf(node))
            AddEntity(other.Entity);
        // At a junction, the node is also linked with the other side of the road, because pedestrians can cross there.
        if (node.Owner is { LightCrossroad: true } segment && segment.GetConnectedNode(node) is { } trafficNode)
            AddEntity(Side(trafficNode, !IsRight(node, trafficNode)).Node);

        void AddEntity(Entity entity)
        {
            if (entity != Entity.Null && entity != node.Entity)
                links.Add(entity);
        }
    }

    static IEnumerable<PedestrianNodeData> NeighboursOf(PedestrianNodeData node)
    {
        if (node.Previous is { } previous)
            yield return previous;
        if (node.Next is { } next)
            yield return next;
        foreach (var custom in node.CustomConnectedNodes ?? [])
            yield return custom;
    }

    Entity Create(PedestrianNodeData node)
    {
        var trafficNode = node.Owner?.GetConnectedNode(node);
        var entity = entities.Create(RuntimeRoadManagerBase.PedestrianNodeArchetype);
        usedBuffers.GiveTo(entity);
        var transform = LocalTransform.At(node.Position, trafficNode?.Rotation ?? Quaternion.Identity);
        entities.Write<LocalTransform>(entity) = transform;
        entities.Write<LocalToWorld>(entity).Value = transform.ToMatrix();
        entities.Write<NodeCapacityComponent>(entity).MaxAvailableCount = -1;
        entities.Write<NodeSettingsComponent>(entity) = new NodeSettingsComponent
        {
            NodeType = node.PedestrianNodeType,
            AllowedGroups = node.AllowedGroups,
            NodeShapeType = node.NodeShapeType,
            Weight = node.Weight,
            CustomAchieveDistance = node.CustomAchieveDistance,
            CanSpawnInVision = node.CanSpawnInView,
            ChanceToSpawn = node.ChanceToSpawn,
            MaxPathWidth = node.Width,
            Height = node.Height,
            HasMovementRandomOffset = node.HasMovementRandomOffset,
        };
        entities.Write<NodeLightSettingsComponent>(entity) = new NodeLightSettingsComponent
        {
            LightEntity = trafficNode is null ? Entity.Null : LightOf(node),
            HasCrosswalk = true,
            CrosswalkIndex = trafficNode?.CrosswalkIndex ?? -1,
        };
        if (node.CanSpawnInView)
            entities.Add<NodeCanSpawnInVisionTag>(entity);
        return entity;
    }

    /// <summary>Pedestrians obey the light of the piece that has one.</summary>
    void UpdateLight(PedestrianNodeData node, RoadSide side)
    {
        var light = LightOf(side.Records[0]);
        if (light == Entity.Null)
            light = LightOf(side.Records[1]);
        entities.Write<NodeLightSettingsComponent>(node.Entity).LightEntity = light;
    }

    Entity LightOf(PedestrianNodeData? node) => node is null
        ? Entity.Null
        : lights.TryToGetLightEntity(node.Owner!, GetLightIndex(node, node.Owner!.GetConnectedNode(node)!));

    /// <summary>Without a light group of their own, pedestrians walk while the cars at their crosswalk wait.</summary>
    static int GetLightIndex(PedestrianNodeData node, TrafficNodeData trafficNode) =>
        node.LightIndex != -1 ? node.LightIndex : (trafficNode.LightIndex + 1) % 2;

    RoadSide? SideOf(PedestrianNodeData node) => node.Owner?.GetConnectedNode(node) is { CrosswalkIndex: not -1 } trafficNode
        ? Side(trafficNode, IsRight(node, trafficNode))
        : null;

    /// <summary>The right side is the one beside the node's own lanes.</summary>
    RoadSide Side(TrafficNodeData node, bool isRight)
    {
        while (sides.Count <= node.CrosswalkIndex)
            sides.Add([new(), new()]);
        var piece = RoadJoint<TrafficNodeData>.PieceOf(node);
        return sides[node.CrosswalkIndex][isRight ? piece : 1 - piece];
    }

    static bool IsRight(PedestrianNodeData node, TrafficNodeData trafficNode) => trafficNode.IsRight(node.Position, inverse: false);

    static int PieceOf(PedestrianNodeData node) => RoadJoint<TrafficNodeData>.PieceOf(node.Owner!.GetConnectedNode(node)!);
}
