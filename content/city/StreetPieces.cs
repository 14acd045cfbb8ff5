namespace Streethaul.Content;

/// <summary>
/// Surfaces of the city's streets, which are all 7 m wide between their kerbs. They fall a few millimetres from the
/// middle of the road to its edges, and on to the back of the pavement: where streets run into each other, one
/// road hides the other's edge lines, kerbs and pavements, and they become one surface.
/// </summary>
public static class StreetPieces
{
    public const float Length = 12, HalfAsphalt = 3.5f, HalfWidth = 6;

    internal const float PavementHeight = 0.005f, KerbHeight = 0.0125f, EndHeight = 0.0145f, EdgeHeight = 0.016f, AsphaltHeight = 0.021f,
        PaintHeight = 0.023f, JunctionHeight = 0.025f, CrossingHeight = 0.0275f;

    const float SliceLength = 2;

    /// <summary>Every layer reaches a little under the one above it, so that nothing shines through between them.</summary>
    const float Under = 0.05f;

    internal static readonly Color Asphalt = Color.Hex("63676f"), Pavement = Color.Hex("bfb7a9");
    internal static readonly Color Slabs = Pavement.WithAlpha(StreetSurface.Slabs);

    /// <summary>12 m of street along z, cut into slices so that it can be bent.</summary>
    public static Mesh Straight { get; } = BuildStraight();

    /// <summary>Round, so that it closes a street or leads on to any other.</summary>
    public static Mesh End { get; } = BuildEnd();

    static Mesh BuildStraight()
    {
        var m = new MeshBuilder();
        for (var z = -Length / 2; z < Length / 2; z += SliceLength)
            AddSlice(m, z, z + SliceLength);
        foreach (var dash in (ReadOnlySpan<float>)[-4.5f, 1.5f])
            for (var half = 0; half < 2; half++)
                Flat(m, -0.07f, 0.07f, dash + half * 1.5f, dash + (half + 1) * 1.5f, PaintHeight, Palette.White);
        m.Weld();
        return m.ToMesh("StreetPiece");
    }

    /// <summary>
    /// PERF: four strips, onto which the shader draws edge lines and kerbs. As strips of their own they were half of a city's triangles.
    /// </summary>
    static void AddSlice(MeshBuilder m, float from, float to)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddStrip(m, side, from, to, new(0, AsphaltHeight), new(HalfAsphalt, EdgeHeight), Asphalt);
            AddKerb(m, side, from, to);
        }
    }

    /// <summary>The kerb and the pavement behind it.</summary>
    internal static void AddKerb(MeshBuilder m, int side, float from, float to) =>
        AddStrip(m, side, from, to, new(HalfAsphalt - Under, KerbHeight), new(HalfWidth, PavementHeight), Pavement);

    /// <summary>Its edges are given by their distance from the middle of the street and their height.</summary>
    static void AddStrip(MeshBuilder m, int side, float from, float to, Vector2 inner, Vector2 outer, Color color)
    {
        var (near, far) = side > 0 ? (from, to) : (to, from);
        m.Quad(
            new(side * inner.X, inner.Y, near),
            new(side * inner.X, inner.Y, far),
            new(side * outer.X, outer.Y, far),
            new(side * outer.X, outer.Y, near),
            At(inner.X, color),
            At(outer.X, color));
    }

    internal static Color At(float fromMiddle, Color color) => color.WithAlpha(StreetSurface.Across(fromMiddle));

    static Mesh BuildEnd()
    {
        const int steps = 16;
        const float kerb = HalfAsphalt - Under;
        var m = new MeshBuilder();
        m.Polygon([.. Enumerable.Range(0, steps).Select(i => OnCircle(i, steps, HalfAsphalt, EndHeight))], Asphalt);
        for (var i = 0; i < steps; i++)
            m.Quad(
                OnCircle(i + 1, steps, kerb, KerbHeight),
                OnCircle(i, steps, kerb, KerbHeight),
                OnCircle(i, steps, HalfWidth, PavementHeight),
                OnCircle(i + 1, steps, HalfWidth, PavementHeight),
                At(kerb, Pavement),
                At(HalfWidth, Pavement));
        return m.ToMesh("StreetEnd");
    }

    /// <summary>Clockwise from +z.</summary>
    internal static Vector3 OnCircle(int step, int steps, float radius, float height)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * step / steps);
        return new(sin * radius, height, cos * radius);
    }

    /// <summary>A level rectangle; the order of the two x doesn't matter.</summary>
    internal static void Flat(MeshBuilder m, float x0, float x1, float z0, float z1, float height, Color color)
    {
        (x0, x1) = (MathF.Min(x0, x1), MathF.Max(x0, x1));
        m.Quad(new(x0, height, z0), new(x0, height, z1), new(x1, height, z1), new(x1, height, z0), color);
    }
}
