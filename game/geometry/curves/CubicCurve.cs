using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>A Bezier curve from p0 to p3. Its length is approximated by straight lines between equal steps of the parameter.</summary>
readonly record struct CubicCurve(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
{
    const float ShortestChord = 0.0001f;

    /// <summary>
    /// A curve whose ends are nearer than this isn't divided further, in metres. Such curves occur at the ends of streets that have no room
    /// for a bend.
    /// </summary>
    const float ShortestBend = 1;

    public Vector3 At(float t)
    {
        var u = 1 - t;
        return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
    }

    public Vector3 Derivative(float t)
    {
        var u = 1 - t;
        return (p1 - p0) * (3 * u * u) + (p2 - p1) * (6 * u * t) + (p3 - p2) * (3 * t * t);
    }

    public float Length(int samples)
    {
        var length = 0f;
        var from = p0;
        for (var i = 1; i <= samples; i++)
        {
            var to = At((float)i / samples);
            length += Vector3.Distance(from, to);
            from = to;
        }
        return length;
    }

    public void AtDistance(float distance, int samples, out Vector3 position, out Vector3 direction)
    {
        var t = ParameterAt(distance, samples);
        position = At(t);
        direction = LineMath.GetSafeDirection(Derivative(t), p3 - p0);
    }

    float ParameterAt(float distance, int samples)
    {
        var from = p0;
        for (var i = 1; i <= samples; i++)
        {
            var to = At((float)i / samples);
            var chord = Vector3.Distance(from, to);
            if (distance <= chord)
                return (i - 1 + (chord > 0 ? Math.Clamp(distance / chord, 0, 1) : 0)) / samples;
            distance -= chord;
            from = to;
        }
        return 1;
    }

    /// <summary>True if both handles lie near the line through the ends, or if the ends lie at the same place.</summary>
    public bool IsStraight(float tolerance)
    {
        var chord = p3 - p0;
        if (chord.Length() < ShortestChord)
            return true;
        var direction = chord.Normalized();
        return Vector3.Cross(direction, p1 - p0).Length() <= tolerance && Vector3.Cross(direction, p2 - p0).Length() <= tolerance;
    }

    /// <summary>Adds points on the curve, but not its start. The curve is halved until each part is nearly straight or short.</summary>
    /// <param name="mostHalvings">Limits the recursion, because a curve with invalid numbers (NaN) never counts as straight.</param>
    public void Flatten(float tolerance, int mostHalvings, List<Vector3> line)
    {
        if (mostHalvings == 0 || Vector3.Distance(p0, p3) < ShortestBend || IsStraight(tolerance))
        {
            line.Add(p3);
            return;
        }
        var (first, second) = Halves();
        first.Flatten(tolerance, mostHalvings - 1, line);
        second.Flatten(tolerance, mostHalvings - 1, line);
    }

    (CubicCurve First, CubicCurve Second) Halves()
    {
        var start = (p0 + p1) / 2;
        var top = (p1 + p2) / 2;
        var end = (p2 + p3) / 2;
        var before = (start + top) / 2;
        var behind = (top + end) / 2;
        var middle = (before + behind) / 2;
        return (new(p0, start, before, middle), new(middle, behind, end, p3));
    }
}
