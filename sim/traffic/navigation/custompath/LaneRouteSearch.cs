using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds the shortest route along the lanes of the city, with lane changes where there is room for them. Each thread has its own instance,
/// and uses it again for every search.
/// </summary>
sealed class LaneRouteSearch(int capacity)
{
    /// <summary>Metres from a lane within which a point lies on it.</summary>
    const float Reach = 2;

    /// <param name="Position">The vehicle's position.</param>
    /// <param name="Rest">Metres to the end of the lane on which the vehicle is.</param>
    /// <param name="LaneChangeLength">Metres that a change to the next lane takes.</param>
    internal readonly record struct Start(int Lane, Vector3 Position, float Rest, float LaneChangeLength);

    /// <param name="Point">The point of the last lane at which the route ends; (0, 0, 0) for the node itself.</param>
    /// <param name="EndsWith">With which lanes the route may end. Null for those that lead to the node.</param>
    /// <param name="IsClosed">Whether the vehicle can't enter the node now, so that the route may not begin with the lane to it.</param>
    internal readonly record struct Goal(
        Entity Node,
        Vector3 Position,
        Vector3 Point,
        Predicate<int>? EndsWith = null,
        bool IsClosed = false);

    /// <summary>
    /// A lane, or only the part of it that lies ahead of the vehicle. A route may contain both: to get behind itself, the vehicle has to
    /// come back to its own road.
    /// </summary>
    readonly record struct Stretch(int Lane, bool IsAhead);

    readonly RouteSearch<Stretch> search = new(capacity);
    PathGraphSystem.Singleton graph = null!;
    TrafficNodeResolverSystem.RuntimePathDataRef nodesOfPaths;
    Start start;
    Goal goal;

    /// <summary>Fills the vehicle's route. Returns false if no route leads to the node.</summary>
    public bool Find(
        PathGraphSystem.Singleton roads,
        TrafficNodeResolverSystem.RuntimePathDataRef nodes,
        in Start from,
        in Goal to,
        DynamicBuffer<FixedRouteNodeElement> route)
    {
        graph = roads;
        nodesOfPaths = nodes;
        start = from;
        goal = to;
        route.Clear();
        // Several lanes may lead to the node, but not all of them past the point.
        return graph.Exist(start.Lane) && (Find(route, Reach) || goal.Point != Vector3.Zero && Find(route, float.MaxValue));
    }

    bool Find(DynamicBuffer<FixedRouteNodeElement> route, float reach)
    {
        search.Begin(new(start.Lane, IsAhead: true), HeuristicCostEstimate(start.Lane));
        while (search.TryTakeBest(out var current))
        {
            if (LeadsToGoal(current, reach))
            {
                ReconstructPath(current, route);
                return true;
            }
            foreach (var next in graph.GetConnectedPaths(current.Lane))
                if (!current.IsAhead || !IsClosed(next))
                    Relax(current, new(next, IsAhead: false), graph.GetPathData(next).PathLength);
            RelaxLanesBeside(current);
            ref readonly var path = ref graph.GetPathData(current.Lane);
            if (path is { PathConnectionType: PathConnectionType.PathPoint, ConnectedPathIndex: not -1 })
                Relax(current, new(path.ConnectedPathIndex, IsAhead: false), RestOfJoined(path));
        }
        return false;
    }

    /// <summary>Whether the lane leads to the node that the vehicle can't enter now.</summary>
    bool IsClosed(int lane) => goal.IsClosed && nodesOfPaths.TryToGetConnectedNode(lane) == goal.Node;

    bool LeadsToGoal(Stretch stretch, float reach)
    {
        if (goal.EndsWith is { } endsWith)
            return endsWith(stretch.Lane);
        if (nodesOfPaths.TryToGetConnectedNode(stretch.Lane) != goal.Node)
            return false;
        if (goal.Point == Vector3.Zero)
            return true;
        var end = graph.GetClosestPoint(stretch.Lane, goal.Point, out var endSegment);
        if (Vector3.Distance(end, goal.Point) > reach)
            return false;
        if (!stretch.IsAhead)
            return true;
        var here = graph.GetClosestPoint(stretch.Lane, start.Position, out var segment);
        return endSegment > segment || endSegment == segment && Vector3.Dot(graph.GetDirection(stretch.Lane, segment), end - here) > 0;
    }

    /// <summary>On the vehicle's own road, a lane change costs the metres that it takes, and needs them before the road ends.</summary>
    void RelaxLanesBeside(Stretch current)
    {
        var room = current.IsAhead ? start.Rest : graph.GetPathData(current.Lane).PathLength;
        foreach (var lane in graph.GetParallelPaths(current.Lane, includeOpposite: false))
        {
            ref readonly var path = ref graph.GetPathData(lane);
            var laneCost = start.LaneChangeLength * Math.Abs(path.SourceLaneIndex - graph.GetPathData(start.Lane).SourceLaneIndex);
            if (path.PathLength <= start.LaneChangeLength || room < laneCost)
                return;
            Relax(current, current with { Lane = lane }, current.IsAhead ? laneCost : path.PathLength);
        }
    }

    void Relax(Stretch current, Stretch next, float cost) => search.Relax(current, next, cost, HeuristicCostEstimate(next.Lane));

    float HeuristicCostEstimate(int path) => Vector3.Distance(graph.GetEndPosition(path), goal.Position);

    /// <summary>
    /// Metres that remain on the lane that a path joins. If they cost nothing, the route through
    /// a parking place would be shorter than the street beside it.
    /// </summary>
    float RestOfJoined(in PathData path) => Vector3.Distance(graph.GetEndPosition(path), graph.GetEndPosition(path.ConnectedPathIndex));

    void ReconstructPath(Stretch last, DynamicBuffer<FixedRouteNodeElement> route)
    {
        var stretches = search.RouteTo(last);
        for (var i = 0; i < stretches.Count; i++)
        {
            var lane = stretches[i].Lane;
            if (i > 0 && graph.HasRelatedPath(stretches[i - 1].Lane, lane, PathGraphSystem.RelationType.Parallel))
                route[route.Length - 1].NodeType = FixedRouteNodeType.ChangeLane;
            ref readonly var path = ref graph.GetPathData(lane);
            route.Add(new FixedRouteNodeElement
            {
                TrafficNodeEntity = nodesOfPaths.TryToGetSourceNode(lane),
                Position = graph.GetStartPosition(path),
                PathKey = lane,
                NodeType = path.PathConnectionType == PathConnectionType.PathPoint
                    ? FixedRouteNodeType.PathPoint
                    : FixedRouteNodeType.Default,
            });
        }
        route.Add(new FixedRouteNodeElement
        {
            TrafficNodeEntity = nodesOfPaths.TryToGetConnectedNode(last.Lane),
            Position = goal.Point == Vector3.Zero ? graph.GetEndPosition(last.Lane) : goal.Point,
            PathKey = -1,
        });
    }
}
