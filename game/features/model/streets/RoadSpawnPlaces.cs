using System.Numerics;

namespace Streethaul.Features;

/// <summary>Finds the places beside a road, either along its straight side lines or along its curved centre line.</summary>
static class RoadSpawnPlaces
{
    public static RoadSpawns AlongSide(List<Edge> edges, float[] cumulativeLengths, bool isLeft, SpawnSpacing spacing, MapRandom random)
    {
        var spawns = new RoadSpawns();
        var (count, first) = spacing.Fit(cumulativeLengths[^1]);
        for (var i = 0; i < count; i++)
        {
            var (index, surplus) = Line.GetIndexAtDistance(cumulativeLengths, first + i * spacing.Interval);
            var edge = edges[index];
            var outward = isLeft ? edge.directionLeft : edge.directionRight;
            var point = edge.GetPointOnEdge(surplus + spacing.DrawJitter(ref random));
            spawns.Add(point + outward * spacing.DrawOffset(ref random), -outward, index);
        }
        return spawns;
    }

    /// <param name="offsetFromCenter">Added to the spacing's own random offset.</param>
    public static RoadSpawns AlongSpline(List<Vector3> spline, int sideEdges, bool isLeft, float offsetFromCenter, SpawnSpacing spacing, MapRandom random)
    {
        var spawns = new RoadSpawns();
        if (sideEdges == 0) return spawns;
        var length = LineMath.GetSplineLength(spline, RoadConstants.splineSamples);
        var (count, first) = spacing.Fit(length);
        for (var i = 0; i < count; i++)
        {
            var distance = Math.Clamp(first + i * spacing.Interval + spacing.DrawJitter(ref random), 0, length);
            Add(spawns, spline, sideEdges, isLeft, distance, offsetFromCenter + spacing.DrawOffset(ref random));
        }
        return spawns;
    }

    public static void Add(RoadSpawns spawns, List<Vector3> spline, int sideEdges, bool isLeft, float distance, float offset)
    {
        if (!LineMath.EvaluateSplineAtDistance(spline, distance, out var position, out var direction, out var curve, RoadConstants.splineSamples)) return;
        var along = direction.OnGround().Normalized();
        var outward = isLeft ? along.LeftOnGround() : along.RightOnGround();
        spawns.Add(position + outward * offset, -outward, Math.Clamp(curve, 0, sideEdges - 1));
    }
}
