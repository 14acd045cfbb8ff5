using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Pedestrian nodes that the game creates apart from roads, and their links to each other and to the walkways of runtime roads.
/// <see cref="AddRoad"/> links a new road with such nodes near it.
/// </summary>
sealed class CustomPedestrianNodes(EntityManager entities, RoadWalkways walkways, PedestrianNodeGrid grid, float autoConnectRadius)
{
    /// <summary>Cosine of the smallest angle between a node's two links to roads.</summary>
    const float MaxDirectionCosine = 0.15f;

    readonly List<PedestrianNodeData> found = new(64);

    public void Create(PedestrianNodeData node)
    {
        walkways.Add(node);
        grid.Add(node);
    }

    public void Remove(PedestrianNodeData node)
    {
        if (node.Entity == Entity.Null)
            return;
        grid.Remove(node);
        walkways.Remove(node);
    }

    public void AddConnection(PedestrianNodeData a, PedestrianNodeData b)
    {
        a.AddCustomConnection(b);
        if (a.Entity == Entity.Null || b.Entity == Entity.Null)
            return;
        PedestrianNodeEntityUtils.AddConnectedEntity(entities, a.Entity, b.Entity, weight: 1, checkDuplicates: true);
        PedestrianNodeEntityUtils.AddConnectedEntity(entities, b.Entity, a.Entity, weight: 1, checkDuplicates: true);
    }

    /// <summary>Links the node with the nearest node of a road, and with the second nearest if that lies in another direction.</summary>
    public void LinkToRoad(PedestrianNodeData node, float maxDistance)
    {
        grid.FindNodesInRadiusNonAlloc(node.Position, maxDistance, found);
        var nearest = found.Where(other => other.Owner is not null)
            .OrderBy(other => Vector3.DistanceSquared(other.Position, node.Position))
            .Take(2).ToArray();
        if (nearest.Length == 0)
            return;
        AddConnection(node, nearest[0]);
        if (nearest.Length == 2 && Vector3.Dot(DirectionTo(nearest[0]), DirectionTo(nearest[1])) < MaxDirectionCosine)
            AddConnection(node, nearest[1]);

        Vector3 DirectionTo(PedestrianNodeData other) => (other.Position - node.Position).Normalized();
    }

    public void AddRoad(RuntimeSegmentCustom segment)
    {
        foreach (var roadNode in segment.PedestrianNodes)
        {
            grid.Add(roadNode);
            grid.FindNodesInRadiusNonAlloc(roadNode.Position, autoConnectRadius, found);
            foreach (var node in found)
                if (node.Owner is null)
                    AddConnection(roadNode, node);
        }
    }

    public void RemoveRoad(RuntimeSegmentCustom segment)
    {
        foreach (var node in segment.PedestrianNodes)
            grid.Remove(node);
    }

    public void FindNodesInRadiusNonAlloc(Vector3 position, float radius, List<PedestrianNodeData> results) =>
        grid.FindNodesInRadiusNonAlloc(position, radius, results);
}
