using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Measures the line before the ribbon is built: directions, distances, and positions at which the opacity changes.</summary>
static class RibbonPath
{
    const float lineMinPointDistanceSqr = 0.000001f, lineMinFadeRange = 0.0001f;

    public static void AddPoints(LineMeshBuffers buffers, ReadOnlySpan<Vector3> points)
    {
        foreach (var point in points)
            if (buffers.points.Count == 0 || Vector3.DistanceSquared(buffers.points[^1], point) > lineMinPointDistanceSqr)
                buffers.points.Add(point);
    }

    /// <summary>A vertical segment gets the direction of the segment before it.</summary>
    public static void LineMeshSegments(LineMeshBuffers buffers)
    {
        var direction = Vector3.UnitZ;
        var walked = 0f;
        buffers.cumulativeDistances.Add(0);
        for (var i = 1; i < buffers.points.Count; i++)
        {
            var offset = buffers.points[i] - buffers.points[i - 1];
            if (offset.OnGround().LengthSquared() > lineMinPointDistanceSqr)
                direction = offset.OnGround().Normalized();
            buffers.directions.Add(direction);
            buffers.segmentLengths.Add(offset.Length());
            buffers.cumulativeDistances.Add(walked += offset.Length());
        }
    }

    /// <summary>
    /// Computes for each corner how far its fade extends along the line on both sides: over its mitre, and the padding of the settings.
    /// </summary>
    public static void LineMeshCornerStepBacks(LineMeshBuffers buffers, in LineMeshSettings settings, float halfWidth)
    {
        buffers.cornerStepBacks.Add(0);
        for (var i = 1; i < buffers.directions.Count; i++)
        {
            var before = buffers.directions[i - 1];
            var hasMiter = Mitre.TryGetLineCornerMiter(before, buffers.directions[i], halfWidth, settings.maxMiterScale, out var miter);
            buffers.cornerStepBacks.Add(hasMiter ? settings.cornerStepBackPadding + MathF.Abs(Vector3.Dot(miter, before)) : 0);
        }
        buffers.cornerStepBacks.Add(0);
    }

    public static void LineMeshFadePoints(LineMeshBuffers buffers, in LineMeshSettings settings)
    {
        var fadeEnds = settings.fadeEnds && settings.fadeDistance > 0;
        if (fadeEnds)
            buffers.fadePoints.Add(new FadePoint(0, settings.fadeDistance, 0));
        for (var i = 1; i < buffers.directions.Count && settings.cornerAlpha < 1; i++)
        {
            var stepBack = buffers.cornerStepBacks[i];
            if (stepBack > 0 && Mitre.TurnAngle(buffers.directions[i - 1], buffers.directions[i]) >= settings.cornerFadeAngle)
                buffers.fadePoints.Add(
                    new FadePoint(buffers.cumulativeDistances[i], MathF.Max(stepBack, lineMinFadeRange), settings.cornerAlpha));
        }
        if (fadeEnds)
            buffers.fadePoints.Add(new FadePoint(buffers.cumulativeDistances[^1], settings.fadeDistance, 0));
    }

    /// <summary>
    /// Collects all distances at which the change of the opacity begins or ends, in order. The ribbon needs vertices there, because the
    /// opacity is interpolated linearly between them.
    /// </summary>
    public static void LineMeshBreakpoints(LineMeshBuffers buffers)
    {
        var breakpoints = buffers.breakpoints;
        var fades = buffers.fadePoints;
        for (var i = 0; i < buffers.cornerStepBacks.Count; i++)
        {
            var at = buffers.cumulativeDistances[i];
            var stepBack = buffers.cornerStepBacks[i];
            if (stepBack <= 0)
                continue;
            breakpoints.Add(at - stepBack);
            breakpoints.Add(at + stepBack);
        }
        for (var i = 0; i < fades.Count; i++)
        {
            breakpoints.Add(fades[i].distance - fades[i].range);
            breakpoints.Add(fades[i].distance + fades[i].range);
            if (i + 1 == fades.Count)
                break;
            var meeting = fades[i].Meeting(fades[i + 1]);
            if (!float.IsNaN(meeting))
                breakpoints.Add(meeting);
        }
        breakpoints.Sort();
    }
}
