/*
 * Adds a Spline component to an object and fills it with segments, either from triples of points
 * or from records. Both ways reduce the handles to distances from the anchor plus a rotation,
 * which is what CreateSegment takes, and both end in Finish, which sets the colour and rebuilds
 * the cache.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Creates splines from points or from the data of segments.</summary>
static class SplineCreation
{
    /// <summary>
    /// This is compared with a squared length, so colours whose vector is shorter than 1e-5 count
    /// as not given.
    /// </summary>
    const float leastColor = 1e-10f;

    /// <param name="points">
    /// For each segment there are three points: anchor, forward handle and backward handle. HACK: the handles are mirrored at the anchor,
    /// and all callers expect this.
    /// </param>
    public static Spline FromPoints(SceneObject o, IReadOnlyList<Vector3> points, Color color, Space space)
    {
        // Both checks run before the component is added, so invalid points leave the object
        // unchanged.
        if (points.Count < 6)
            throw new ArgumentException("The segment point list must contain at least 6 points.", "segmentPoints");
        if (points.Count % 3 != 0)
            throw new ArgumentException(
                "The number of points must be a multiple of 3 because each segment uses 3 points: anchor, tangentA, and tangentB.",
                "segmentPoints");
        var spline = o.Add<Spline>();
        for (var i = 0; i < points.Count; i += 3)
        {
            var anchor = points[i];
            var a = points[i + 1];
            var b = points[i + 2];
            // The direction comes from the first handle alone. For the second handle, just the
            // distance to the anchor is used.
            var rotation = Rotations.Look(anchor - a, o.Transform.Up);
            spline.CreateSegment(anchor, Vector3.Distance(anchor, a), Vector3.Distance(anchor, b), rotation, space);
        }
        return Finish(spline, color);
    }

    public static Spline FromRecords(SceneObject o, IReadOnlyList<NativeSegment> records, Color color, Space space)
    {
        var spline = o.Add<Spline>();
        foreach (var record in records)
        {
            var segment = spline.CreateSegment(record.anchor, Vector3.Distance(record.anchor, record.tangentA),
                Vector3.Distance(record.anchor, record.tangentB), record.rotation, space);
            segment.ZRotation = record.zRot;
            segment.Contrast = record.contrast;
            segment.Noise = record.noise;
            segment.SaddleSkew = record.saddleSkew;
            segment.Scale = record.scale;
        }
        return Finish(spline, color);
    }

    public static Spline Finish(Spline spline, Color color)
    {
        if (color.ToVector().LengthSquared() >= leastColor)
            spline.line.color = color;
        // This comes last, when the segments and their properties have been set.
        spline.RebuildCache();
        return spline;
    }
}
