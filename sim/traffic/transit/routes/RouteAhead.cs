using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>The next two nodes of a vehicle's route, and the lane to the first of them.</summary>
readonly struct RouteAhead
{
    const int None = -1;

    internal readonly DynamicBuffer<FixedRouteNodeElement> Nodes;

    /// <inheritdoc cref="TrafficFixedRouteComponent.RouteNodeIndex"/>
    internal readonly int Current;

    /// <summary>Index of the route node after the current one; -1 behind the route's end.</summary>
    internal readonly int Next;

    /// <summary>Index of the route node after the next one; -1 behind the route's end.</summary>
    internal readonly int Following;
    internal readonly Entity NextNode, FollowingNode;

    /// <summary>The lane that leads to the next node; -1 for none.</summary>
    internal readonly int Lane;

    /// <summary>The lane that is named by the next route node; -1 for none.</summary>
    internal readonly int NextLane;

    /// <summary>Whether the vehicle changes lanes at the next node.</summary>
    internal readonly bool ChangesLane;

    internal RouteAhead(EntityManager entities, in TrafficFixedRouteComponent route)
    {
        Nodes = entities.TryRead(route.RouteEntity, out DynamicBuffer<FixedRouteNodeElement>? known) && known is not null ? known : new();
        Current = route.RouteNodeIndex;
        Next = After(1, route.LoopPath);
        Following = After(2, route.LoopPath);
        NextLane = LaneOf(Next);
        var change = route.PathFinding ? Next : Current;
        ChangesLane = change >= 0 && change < Nodes.Length && Nodes[change].IsChangeLaneNode;
        Lane = route.PathFinding ? NextLane : LaneOf(Current);
        // On a route found by a search, the road node at the end of a lane belongs to the next route node.
        var ahead = route.PathFinding ? 1 : 0;
        NextNode = NodeOf(entities, Next, ahead);
        FollowingNode = NodeOf(entities, Following, ahead);
    }

    /// <summary>
    /// Returns the lane that the vehicle takes at the next node, or -1 if it has to stop or to change lanes there, or if its route ends.
    /// </summary>
    internal static int LaneAfterNode(EntityManager entities, Entity vehicle)
    {
        var route = new RouteAhead(entities, entities.Read<TrafficFixedRouteComponent>(vehicle));
        var node = entities.Read<TrafficDestinationComponent>(vehicle).DestinationNode;
        var stops = entities.TryRead(node, out TrafficNodeSettingsComponent settings)
            && settings.TrafficNodeType == TrafficNodeType.TrafficPublicStop;
        return stops || route.ChangesLane ? None : route.Lane;
    }

    int After(int count, bool loops)
    {
        var index = Current + count;
        if (loops && Nodes.Length > 0)
            return index % Nodes.Length;
        return index < Nodes.Length ? index : None;
    }

    /// <summary>Whether the route leads on, but its next lane or node isn't loaded.</summary>
    internal bool WaitsForRoads(EntityManager entities, PathGraphSystem.Singleton graph) =>
        Next != None && !(entities.Has<TrafficNodeSettingsComponent>(NextNode) && graph.Exist(Lane));

    Entity NodeOf(EntityManager entities, int index, int ahead)
    {
        if (index == None || index + ahead >= Nodes.Length)
            return Entity.Null;
        var node = Nodes[index + ahead].TrafficNodeEntity;
        if (entities.Exists(node) || !entities.TryGetSingleton(out TrafficNodeResolverSystem.RuntimePathDataRef nodes))
            return node;
        // Each time its part of the roads is loaded, the node is another entity. The last node of a route found by a search has no lane.
        var lane = LaneOf(index + ahead);
        return lane == None ? nodes.TryToGetConnectedNode(LaneOf(index + ahead - 1)) : nodes.TryToGetSourceNode(lane);
    }

    int LaneOf(int index) => index >= 0 && index < Nodes.Length ? Nodes[index].PathKey : None;
}
