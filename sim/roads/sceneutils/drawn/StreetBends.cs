namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Measures how sharply a street turns.</summary>
public static class StreetBends
{
    const int Steps = 16;

    /// <summary>Returns the radius of the circle through three points, or 0 if the line turns back there.</summary>
    public static float GetRadius(Vector3 a, Vector3 b, Vector3 c)
    {
        if (Vector3.Dot(b - a, c - b) < 0)
            return 0;
        var twiceArea = Vector3.Cross(b - a, c - a).Length();
        return Vector3.Distance(a, b) * Vector3.Distance(b, c) * Vector3.Distance(c, a) / MathF.Max(2 * twiceArea, 0.001f);
    }

    /// <summary>Returns the radius of the sharpest bend of a Bézier curve.</summary>
    internal static float GetLeastRadius(Vector3 start, Vector3 firstHandle, Vector3 secondHandle, Vector3 end)
    {
        var least = float.MaxValue;
        var (before, last) = (start, start);
        for (var step = 1; step <= Steps; step++)
        {
            var point = Bezier.CalculateQuadBezierPoint(step / (float)Steps, start, firstHandle, secondHandle, end);
            if (step > 1)
                least = MathF.Min(least, GetRadius(before, last, point));
            (before, last) = (last, point);
        }
        return least;
    }
}
