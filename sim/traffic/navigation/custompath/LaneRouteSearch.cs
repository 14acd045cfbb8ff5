using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds the shortest route along the lanes of the city, with lane changes where there is room for them. Each thread has its own instance,
/// and uses it again for every search.
/// </summary>
sealed class LaneRouteSearch(int capacity)
{
    readonly RouteSearch<int> search = new(capacity);

    /// <summary>The vehicle's lane and all lanes beside it.</summary>
    List<int>? ownLanes;

    PathGraphSystem.Singleton graph = null!;
    TrafficNodeResolverSystem.RuntimePathDataRef nodesOfPaths;
    Vector3 goal;

    /// <summary>Fills the vehicle's route. Returns false if no route leads to the node.</summary>
    /// <param name="rest">Metres to the end of the path on which the vehicle is.</param>
    /// <param name="laneChangeLength">Metres that a change to the next lane takes.</param>
    public bool Find(
        PathGraphSystem.Singleton roads,
        TrafficNodeResolverSystem.RuntimePathDataRef nodes,
        int start,
        float rest,
        float laneChangeLength,
        Entity targetNode,
        Vector3 targetPosition,
        Vector3 customPoint,
        DynamicBuffer<FixedRouteNodeElement> route)
    {
        graph = roads;
        nodesOfPaths = nodes;
        goal = targetPosition;
        ownLanes = null;
        route.Clear();
        if (!graph.Exist(start))
            return false;
        search.Begin(start, HeuristicCostEstimate(start));
        while (search.TryTakeBest(out var current))
        {
            if (nodesOfPaths.TryToGetConnectedNode(current) == targetNode)
            {
                ReconstructPath(current, customPoint, route);
                return true;
            }
            foreach (var next in graph.GetConnectedPaths(current))
                Relax(current, next, graph.GetPathData(next).PathLength);
            RelaxLanesBeside(current, start, rest, laneChangeLength);
            ref readonly var path = ref graph.GetPathData(current);
            if (path is { PathConnectionType: PathConnectionType.PathPoint, ConnectedPathIndex: not -1 })
                Relax(current, path.ConnectedPathIndex, RestOfJoined(path));
        }
        return false;
    }

    /// <summary>On the vehicle's own road, a lane change costs the metres that it takes, and needs them before the road ends.</summary>
    void RelaxLanesBeside(int current, int start, float rest, float laneChangeLength)
    {
        var lanes = graph.GetParallelPaths(current, includeOpposite: false);
        if (lanes.IsEmpty)
            return;
        if (current == start)
            ownLanes ??= graph.GetAllParallelLanes(current, includeCurrent: true);
        var isOwnRoad = ownLanes?.Contains(current) == true;
        var room = isOwnRoad ? rest : graph.GetPathData(current).PathLength;
        foreach (var lane in lanes)
        {
            ref readonly var path = ref graph.GetPathData(lane);
            var laneCost = laneChangeLength * Math.Abs(path.SourceLaneIndex - graph.GetPathData(start).SourceLaneIndex);
            if (path.PathLength <= laneChangeLength || room < laneCost)
                return;
            Relax(current, lane, isOwnRoad ? laneCost : path.PathLength);
        }
    }

    void Relax(int current, int next, float cost) => search.Relax(current, next, cost, HeuristicCostEstimate(next));

    float HeuristicCostEstimate(int path) => Vector3.Distance(graph.GetEndPosition(path), goal);

    /// <summary>
    /// Metres that remain on the lane that a path joins. If they cost nothing, the route through
    /// a parking place would be shorter than the street beside it.
    /// </summary>
    float RestOfJoined(in PathData path) => Vector3.Distance(graph.GetEndPosition(path), graph.GetEndPosition(path.ConnectedPathIndex));

    void ReconstructPath(int last, Vector3 customPoint, DynamicBuffer<FixedRouteNodeElement> route)
    {
        var paths = search.RouteTo(last);
        for (var i = 0; i < paths.Count; i++)
        {
            if (i > 0 && graph.HasRelatedPath(paths[i - 1], paths[i], PathGraphSystem.RelationType.Parallel))
                route[route.Length - 1].NodeType = FixedRouteNodeType.ChangeLane;
            ref readonly var path = ref graph.GetPathData(paths[i]);
            route.Add(new FixedRouteNodeElement
            {
                TrafficNodeEntity = nodesOfPaths.TryToGetSourceNode(paths[i]),
                Position = graph.GetStartPosition(path),
                PathKey = paths[i],
                NodeType = path.PathConnectionType == PathConnectionType.PathPoint
                    ? FixedRouteNodeType.PathPoint
                    : FixedRouteNodeType.Default,
            });
        }
        route.Add(new FixedRouteNodeElement
        {
            TrafficNodeEntity = nodesOfPaths.TryToGetConnectedNode(last),
            Position = customPoint == Vector3.Zero ? graph.GetEndPosition(last) : customPoint,
            PathKey = -1,
        });
    }
}
