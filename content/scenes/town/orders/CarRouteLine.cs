using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Draws the route of the selected car along its lanes. The route itself consists only of the points at which lanes begin, and a line
/// between these would run across lawns and houses.
/// </summary>
sealed class CarRouteLine : EntityPathDrawerBase
{
    const float Height = 0.5f; // metres above the road

    public LineRenderer Line = null!;

    public override void SwitchActiveState(bool isActive)
    {
        if (isActive)
            Line.Rebuild();
        Object.SetActive(isActive);
    }

    public override void SetColor(Color color)
    {
        Line.Color = color;
        Line.Rebuild();
    }

    protected override void InitializeInternal(int count)
    {
        var cars = TrafficCustomPathService.Instance!;
        var route = cars.GetPathBuffer(Object.GetInParents<TrafficPathSelector>()!.SelectedEntity).AsSpan();
        var roads = cars.GetRoadGraph();
        List<Vector3> points = [];
        for (var i = 0; i < route.Length; i++)
        {
            points.Add(route[i].Position);
            if (roads.Exist(route[i].PathKey) && i + 1 < route.Length)
                AddLane(points, roads.GetRouteNodes(route[i].PathKey), route[i + 1]);
        }
        Line.Points = [.. points.Select(point => Transform.ToLocal(point + new Vector3(0, Height, 0)))];
        Line.Color = new(0, 1, 0);
    }

    /// <summary>
    /// Adds the waypoints of a lane up to the route's next point. The last point may lie in the middle of a lane. It is the only one
    /// without a lane of its own.
    /// </summary>
    static void AddLane(List<Vector3> points, ReadOnlySpan<RouteNodeData> lane, in FixedRouteNodeElement next)
    {
        var start = points[^1];
        foreach (var waypoint in lane)
        {
            if (next.PathKey >= 0 || Vector3.DistanceSquared(start, waypoint.Position) < Vector3.DistanceSquared(start, next.Position))
                points.Add(waypoint.Position);
        }
    }

    protected override void SetPosition(int index, Vector3 position) { }
    protected override void Clear() { }
}
