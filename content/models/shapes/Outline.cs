namespace Streethaul.Content;

/// <summary>Functions for outlines of side views. The x of a point is forward along the vehicle, and y is up.</summary>
public static class Outline
{
    public static float SignedArea(ReadOnlySpan<Vector2> outline)
    {
        var twice = 0f;
        for (int i = 0, last = outline.Length - 1; i < outline.Length; last = i++)
            twice += Cross(outline[last], outline[i]);
        return twice / 2;
    }

    public static Vector2[] CounterClockwise(Vector2[] outline) => SignedArea(outline) < 0 ? [.. outline.Reverse()] : outline;

    /// <summary>Moves every edge of a counter-clockwise outline inwards.</summary>
    public static Vector2[] Inset(Vector2[] outline, float distance)
    {
        var result = new Vector2[outline.Length];
        for (var i = 0; i < outline.Length; i++)
        {
            var before = InwardNormal(outline[(i + outline.Length - 1) % outline.Length], outline[i]);
            var after = InwardNormal(outline[i], outline[(i + 1) % outline.Length]);
            var middle = before + after;
            result[i] = outline[i] + middle * (distance / MathF.Max(Vector2.Dot(middle, before), 0.35f));
        }
        return result;
    }

    /// <summary>Points of the half circle over a wheel, from rear to front. It starts and ends on the lower edge of the body.</summary>
    public static Vector2[] WheelArch(float wheelZ, float wheelRadius, float bodyBottom, int points = 6)
    {
        var radius = wheelRadius * 1.18f;
        var centerY = wheelRadius * 0.95f;
        var start = MathF.Asin(Math.Clamp((bodyBottom - centerY) / radius, 0, 1));
        var arch = new Vector2[points];
        for (var i = 0; i < points; i++)
        {
            var angle = start + (MathF.PI - 2 * start) * i / (points - 1);
            arch[i] = new Vector2(wheelZ - MathF.Cos(angle) * radius, centerY + MathF.Sin(angle) * radius);
        }
        return arch;
    }

    /// <summary>
    /// Divides a counter-clockwise polygon that doesn't cross itself into triangles (ear clipping). Returns three indices a triangle.
    /// </summary>
    public static int[] Triangulate(Vector2[] outline)
    {
        var left = Enumerable.Range(0, outline.Length).ToList();
        var triangles = new List<int>();
        while (left.Count > 2)
        {
            var ear = FindEar(outline, left);
            triangles.AddRange([left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]]);
            left.RemoveAt(ear);
        }
        return [.. triangles];
    }

    /// <summary>
    /// Finds a corner that can be cut off. Returns the first corner if there is none, which happens if the outline crosses itself.
    /// </summary>
    static int FindEar(Vector2[] outline, List<int> left)
    {
        for (var i = 0; i < left.Count; i++)
        {
            var a = left[(i + left.Count - 1) % left.Count];
            var b = left[i];
            var c = left[(i + 1) % left.Count];
            if (Turn(outline[a], outline[b], outline[c]) <= 1e-9f)
                continue;
            if (!left.Any(p => p != a && p != b && p != c && IsInside(outline[p], outline[a], outline[b], outline[c])))
                return i;
        }
        return 0;
    }

    static bool IsInside(Vector2 p, Vector2 a, Vector2 b, Vector2 c) => Turn(a, b, p) >= 0 && Turn(b, c, p) >= 0 && Turn(c, a, p) >= 0;
    static float Turn(Vector2 a, Vector2 b, Vector2 c) => Cross(b - a, c - a);
    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    static Vector2 InwardNormal(Vector2 from, Vector2 to)
    {
        var along = (to - from).Normalized();
        return new Vector2(-along.Y, along.X);
    }
}
