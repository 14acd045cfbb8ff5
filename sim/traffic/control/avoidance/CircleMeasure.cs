using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// How far a car has to leave the line of its path to clear a round obstacle, not
/// counting the car's own width; and the obstacle's outermost point on each side.
/// </summary>
readonly record struct CircleMeasure(
    float OverlapDistanceLeft,
    float OverlapDistanceRight,
    Vector3 LeftTangentPoint,
    Vector3 RightTangentPoint)
{
    internal static CircleMeasure CalcCircleDistances(
        in TrafficPathComponent path,
        PathGraphSystem.Singleton graph,
        Vector3 center,
        float radius)
    {
        var (start, end) = NearestSegment(graph.GetRouteNodes(path.CurrentGlobalPathIndex), path.SourceLocalNodeIndex, center);
        var direction = (end - start).Flat().Normalized();
        var foot = (start + direction * Vector3.Dot(center - start, direction)).Flat();
        var left = new Vector3(-direction.Z, 0, direction.X);
        var flatCenter = center.Flat();
        Vector3 leftPoint = flatCenter + left * radius, rightPoint = flatCenter - left * radius;

        var overlapLeft = Vector3.Dot(leftPoint - foot, left) > 0 ? Vector3.Distance(foot, leftPoint) : 0;
        var isWhollyLeft = overlapLeft >= radius * 2;
        return new CircleMeasure(overlapLeft, isWhollyLeft ? 0 : Vector3.Distance(foot, rightPoint), leftPoint, rightPoint);
    }

    /// <summary>The two waypoints between which the car is, or a later pair whose first waypoint is nearer to the obstacle.</summary>
    static (Vector3 Start, Vector3 End) NearestSegment(ReadOnlySpan<RouteNodeData> nodes, int own, Vector3 center)
    {
        var nearest = own;
        var nearestDistance = Vector3.DistanceSquared(nodes[own].Position, center);
        for (var i = own + 1; i < nodes.Length - 1; i++)
        {
            var distance = Vector3.DistanceSquared(nodes[i].Position, center);
            if (distance >= nearestDistance)
                continue;
            nearest = i;
            nearestDistance = distance;
        }
        return (nodes[nearest].Position, nodes[nearest + 1].Position);
    }
}
