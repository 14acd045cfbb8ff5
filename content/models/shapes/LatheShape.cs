namespace Streethaul.Content;

/// <summary>A ring of a round shape. The colour is that of the faces between this ring and the next.</summary>
public readonly record struct Ring(float Radius, float Along, Color Color);

public static class LatheShape
{
    /// <summary>Adds a round shape of rings about the y axis. Its faces point outwards if each ring lies above the one before it.</summary>
    public static void Lathe(this MeshBuilder m, ReadOnlySpan<Ring> rings, int sides, in Matrix4x4 placement)
    {
        for (var i = 0; i + 1 < rings.Length; i++)
            for (var side = 0; side < sides; side++)
                Facet(m, rings[i], rings[i + 1], 2 * MathF.PI * side / sides, 2 * MathF.PI * (side + 1) / sides, placement);
    }

    public static void Lathe(this MeshBuilder m, ReadOnlySpan<Ring> rings, int sides, Vector3 position = default) =>
        m.Lathe(rings, sides, Matrix4x4.CreateTranslation(position));

    /// <summary>Adds a round rod, open at both ends. Its radius may change from end to end.</summary>
    public static void Rod(this MeshBuilder m, Vector3 from, Vector3 to, float radius, float endRadius, int sides, Color color)
    {
        var length = Vector3.Distance(from, to);
        m.Lathe([new(radius, 0, color), new(endRadius, length, color)], sides, Along(from, to - from));
    }

    /// <summary>
    /// The placement by which a round shape starts at a point and runs in a direction, instead of from the origin upwards.
    /// </summary>
    public static Matrix4x4 Along(Vector3 start, Vector3 direction)
    {
        var up = direction.Normalized();
        var side = Vector3.Cross(up, MathF.Abs(up.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY).Normalized();
        var front = Vector3.Cross(side, up);
        return new Matrix4x4(side.X, side.Y, side.Z, 0, up.X, up.Y, up.Z, 0, front.X, front.Y, front.Z, 0, start.X, start.Y, start.Z, 1);
    }

    static void Facet(MeshBuilder m, Ring lower, Ring upper, float from, float to, in Matrix4x4 placement)
    {
        var a = At(lower, from);
        var b = At(upper, from);
        var c = At(upper, to);
        var d = At(lower, to);
        a = Vector3.Transform(a, placement);
        b = Vector3.Transform(b, placement);
        c = Vector3.Transform(c, placement);
        d = Vector3.Transform(d, placement);
        if (lower.Radius <= 0)
            m.Triangle(a, b, c, lower.Color);
        else if (upper.Radius <= 0)
            m.Triangle(a, b, d, lower.Color);
        else
            m.Quad(a, b, c, d, lower.Color);
    }

    static Vector3 At(Ring ring, float angle) => new(ring.Radius * MathF.Cos(angle), ring.Along, ring.Radius * MathF.Sin(angle));
}
