/*
 * Fills a list with world-space points along the spline, one span between neighbouring segments at
 * a time. Run finds the camera's smallest distance to a span in local space, Pieces turns it into
 * a number of pieces, and the position map gives the points. With fewer than two segments the list
 * stays empty.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Computes the points of the line that shows a spline. Long bends near the camera get more points than straight or distant parts.
/// </summary>
static class LinePointsJob
{
    const int straightPieces = 2;

    public static void Run(Spline spline, Camera camera, float resolution, List<Vector3> points)
    {
        points.Clear();
        var records = spline.NativeSegmentsLocal;
        var map = spline.PositionMapLocal;
        var toWorld = spline.Transform.World;
        var eye = spline.Transform.ToLocal(camera.Transform.Position);
        var spans = records.Length - 1;
        for (var s = 0; s < spans; s++)
        {
            var pieces = Pieces(records[s], records[s + 1], Distance(map, s, spans, records[s], records[s + 1], eye), camera, resolution);
            // Later spans skip their first point, which the previous span has already added: two
            // spans of 2 pieces give 5 points, not 6.
            for (var i = s == 0 ? 0 : 1; i <= pieces; i++)
                points.Add(Vector3.Transform(SplineUtilityNative.GetPositionFast(map, (s + i / (float)pieces) / spans), toWorld));
        }
    }

    static float Distance(ReadOnlySpan<Vector3> map, int s, int spans, in NativeSegment from, in NativeSegment to, Vector3 eye)
    {
        // One sample per 10 units, from 1 to 10: a length of 45 gives 4 steps, so 5 points are
        // tested.
        var samples = Math.Max(Math.Min((int)(from.length / 10), 10), 1);
        var nearest = Vector3.Distance(eye, (from.anchor + to.anchor) / 2);
        for (var i = 0; i <= samples; i++)
            nearest = Math.Min(nearest, Vector3.Distance(eye, SplineUtilityNative.GetPositionFast(map, (s + i / (float)samples) / spans)));
        return nearest;
    }

    static int Pieces(in NativeSegment from, in NativeSegment to, float distance, Camera camera, float resolution)
    {
        if (IsStraight(from.anchor, from.tangentA, to.tangentB, to.anchor))
            return straightPieces;
        var density = Math.Clamp(resolution / 100, 0.1f, 10);
        var size = GeneralUtility.BoostedValue(from.length, 100 * density, 0.7f);
        distance = Math.Max(distance, 0.001f);
        var away = camera.IsOrthographic ? camera.OrthographicSize * 1.33f : distance;
        var nearness = Math.Min(from.length, 100) / 100 * 15 * Math.Min(100 / distance, 1);
        var pieces = resolution / 100 * (13 - 13 * away / size + nearness);
        // NaN fails the comparison and so gives 100. The lower limit follows the resolution: 100
        // gives at least 3 pieces.
        return (int)Math.Max(pieces < 100 ? pieces : 100, 2 * density + 1);
    }

    public static bool IsStraight(Vector3 a, Vector3 ata, Vector3 btb, Vector3 b)
    {
        // Parallel tangents alone also fit an S-bend, so b must also lie on the ray from a.
        var direction = (ata - a).Normalized();
        return GeneralUtility.IsEqual(direction, (b - btb).Normalized(), GeneralUtility.Tolerance)
            && GeneralUtility.IsEqual(b, a + direction * Vector3.Distance(a, b), 0.01f);
    }
}
