namespace Streethaul.Content;

/// <summary>
/// Distance of a body's sides from its middle. The sides are upright up to the height <paramref name="TapersFrom"/>. Above it, they lean
/// inwards by <paramref name="Taper"/> metres for each metre of height.
/// </summary>
public readonly record struct Flanks(float HalfWidth, float Taper = 0, float TapersFrom = 0, float CenterX = 0)
{
    public float At(float height) => HalfWidth - Taper * MathF.Max(0, height - TapersFrom);

    public static implicit operator Flanks(float halfWidth) => new(halfWidth);
}

/// <summary>Solids made from a side view that is extended from the left side to the right one, and flat shapes on their faces.</summary>
public static class SideProfile
{
    /// <summary>Distance of flat shapes from the face on which they lie, in metres. Without it both would flicker.</summary>
    public const float DecalLift = 0.012f;

    /// <summary>Adds a solid of which the edges of the left and the right side are bevelled.</summary>
    public static void Extrude(this MeshBuilder m, Vector2[] outline, Flanks flanks, float bevel, Color color)
    {
        outline = Outline.CounterClockwise(outline);
        Band(m, outline, flanks, bevel, color);
        var cap = bevel > 0 ? Outline.Inset(outline, bevel) : outline;
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            if (bevel > 0)
                Bevel(m, outline, cap, flanks, bevel, side, color);
            Cap(m, cap, flanks, 0, side, color);
        }
    }

    /// <summary>Adds flat shapes on the right side (1), the left side (-1) or both (0).</summary>
    public static void OnFlanks(this MeshBuilder m, Vector2[] outline, Flanks flanks, Color color, int side = 0, float lift = DecalLift)
    {
        outline = Outline.CounterClockwise(outline);
        if (side >= 0)
            Cap(m, outline, flanks, lift, 1, color);
        if (side <= 0)
            Cap(m, outline, flanks, lift, -1, color);
    }

    /// <summary>
    /// Adds a four-cornered shape to a face of a solid. In the side view, that face is the line from start to end, and its front is on the
    /// right of this line. The shape covers the part of the line between the shares <paramref name="from"/> and <paramref name="to"/>.
    /// Across the vehicle it reaches over <paramref name="x"/>, and at its end over <paramref name="endX"/> if that is given.
    /// </summary>
    public static void OnFace(this MeshBuilder m, Vector2 start, Vector2 end, (float Min, float Max) x, Color color,
        float from = 0, float to = 1, float lift = DecalLift, (float Min, float Max)? endX = null)
    {
        var line = end - start;
        var outward = new Vector2(line.Y, -line.X).Normalized() * lift;
        var a = start + line * from + outward;
        var b = start + line * to + outward;
        var far = endX ?? x;
        m.Quad(At(x.Min, a), At(x.Max, a), At(far.Max, b), At(far.Min, b), color);
    }

    /// <summary>Adds the face from the left to the right side for every edge of the outline.</summary>
    static void Band(MeshBuilder m, Vector2[] outline, Flanks flanks, float bevel, Color color)
    {
        for (var i = 0; i < outline.Length; i++)
        {
            var a = outline[i];
            var b = outline[(i + 1) % outline.Length];
            var wide = flanks.At(a.Y) - bevel;
            var narrow = flanks.At(b.Y) - bevel;
            m.Quad(
                At(flanks.CenterX - wide, a),
                At(flanks.CenterX + wide, a),
                At(flanks.CenterX + narrow, b),
                At(flanks.CenterX - narrow, b),
                color);
        }
    }

    static void Bevel(MeshBuilder m, Vector2[] outline, Vector2[] cap, Flanks flanks, float bevel, int side, Color color)
    {
        for (var i = 0; i < outline.Length; i++)
        {
            var next = (i + 1) % outline.Length;
            Vector3 Edge(int k) => At(flanks.CenterX + side * (flanks.At(outline[k].Y) - bevel), outline[k]);
            Vector3 Face(int k) => At(flanks.CenterX + side * flanks.At(cap[k].Y), cap[k]);
            if (side > 0)
                m.Quad(Edge(i), Face(i), Face(next), Edge(next), color);
            else
                m.Quad(Edge(next), Face(next), Face(i), Edge(i), color);
        }
    }

    static void Cap(MeshBuilder m, Vector2[] outline, Flanks flanks, float lift, int side, Color color)
    {
        var triangles = Outline.Triangulate(outline);
        for (var i = 0; i < triangles.Length; i += 3)
        {
            Vector3 Corner(int k) => At(flanks.CenterX + side * (flanks.At(outline[triangles[i + k]].Y) + lift), outline[triangles[i + k]]);
            if (side > 0)
                m.Triangle(Corner(0), Corner(2), Corner(1), color);
            else
                m.Triangle(Corner(0), Corner(1), Corner(2), color);
        }
    }

    static Vector3 At(float x, Vector2 profilePoint) => new(x, profilePoint.Y, profilePoint.X);
}
