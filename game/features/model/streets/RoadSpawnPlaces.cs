/*
 * Both methods let the spacing decide how many positions fit and where the first one lies, then
 * step by whole intervals and add random deviations. Each position is moved outwards from its line
 * and faces back towards it. One method reads place and direction from straight edges, the other
 * from the spline.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>Computes positions for objects beside a road, either along its straight side lines or along its curved centre line.</summary>
static class RoadSpawnPlaces
{
    public static RoadSpawns AlongSide(List<Edge> edges, float[] cumulativeLengths, bool isLeft, SpawnSpacing spacing, MapRandom random)
    {
        var spawns = new RoadSpawns();
        // With Near spacing, 110 metres leave 70 usable, which gives 3 positions at 25, 55 and 85.
        var (count, first) = spacing.Fit(cumulativeLengths[^1]);
        for (var i = 0; i < count; i++)
        {
            // The edge is chosen before the deviation is drawn, so the deviation never changes the
            // index.
            var (index, surplus) = Line.GetIndexAtDistance(cumulativeLengths, first + i * spacing.Interval);
            var edge = edges[index];
            var outward = isLeft ? edge.directionLeft : edge.directionRight;
            var point = edge.GetPointOnEdge(surplus + spacing.DrawJitter(ref random));
            spawns.Add(point + outward * spacing.DrawOffset(ref random), -outward, index);
        }
        return spawns;
    }

    /// <param name="offsetFromCenter">Metres from the centre line, to which the spacing adds its own offset.</param>
    public static RoadSpawns AlongSpline(
        SplineRuler spline,
        int sideEdges,
        bool isLeft,
        float offsetFromCenter,
        SpawnSpacing spacing,
        MapRandom random)
    {
        var spawns = new RoadSpawns();
        // Without side edges there is no valid index, and the clamp below would throw.
        if (sideEdges == 0)
            return spawns;
        var (count, first) = spacing.Fit(spline.Length);
        for (var i = 0; i < count; i++)
        {
            var (position, direction, curve) =
                spline.At(Math.Clamp(first + i * spacing.Interval + spacing.DrawJitter(ref random), 0, spline.Length));
            var along = direction.OnGround().Normalized();
            var outward = isLeft ? along.LeftOnGround() : along.RightOnGround();
            spawns.Add(
                position + outward * (offsetFromCenter + spacing.DrawOffset(ref random)),
                -outward,
                Math.Clamp(curve, 0, sideEdges - 1));
        }
        return spawns;
    }
}
