namespace Streethaul.Content;

/// <summary>
/// Surfaces of the city's streets, which are all 7 m wide between their kerbs. The surface slopes down by a few millimetres from the
/// middle of the road to the back of the pavement. Where two streets overlap, the asphalt of one therefore hides
/// the edge lines, kerbs and pavements of the other, and both look like one surface.
/// </summary>
public static class StreetPieces
{
    public const float Length = 12, HalfAsphalt = 3.5f, HalfWidth = 6;

    internal const float PavementHeight = 0.005f, KerbHeight = 0.0125f, EndHeight = 0.0145f, EdgeHeight = 0.016f, AsphaltHeight = 0.021f,
        PaintHeight = 0.023f, JunctionHeight = 0.025f, CrossingHeight = 0.0275f;

    const float SliceLength = 2;

    /// <summary>Metres by which each layer reaches under the one above it, so that there is no gap between them.</summary>
    const float Overlap = 0.05f;

    internal static readonly Color Asphalt = Color.Hex("63676f"), Pavement = Color.Hex("bfb7a9");
    internal static readonly Color Slabs = Pavement.WithAlpha(StreetSurface.Slabs);

    /// <summary>12 m of street along z, cut into slices so that it can be bent.</summary>
    public static Mesh Straight { get; } = BuildStraight();

    /// <summary>A round end, which closes a street or joins it to another one at any angle.</summary>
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
    /// Adds a slice of the street. PERF: it consists of four strips, on which the shader draws edge lines and kerbs. When those were strips
    /// of their own, they made up half of a city's triangles.
    /// </summary>
    static void AddSlice(MeshBuilder m, float from, float to)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddStrip(m, side, from, to, new(0, AsphaltHeight), new(HalfAsphalt, EdgeHeight), Asphalt);
            AddKerb(m, side, from, to);
        }
    }

    /// <summary>Adds the kerb and the pavement behind it.</summary>
    internal static void AddKerb(MeshBuilder m, int side, float from, float to) =>
        AddStrip(m, side, from, to, new(HalfAsphalt - Overlap, KerbHeight), new(HalfWidth, PavementHeight), Pavement);

    /// <summary>Adds a strip. Each of its two edges is given by its distance from the middle of the street and its height.</summary>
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
        const float kerb = HalfAsphalt - Overlap;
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

    /// <summary>Returns a corner of a regular polygon. The corners run clockwise from +z.</summary>
    internal static Vector3 OnCircle(int step, int steps, float radius, float height)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * step / steps);
        return new(sin * radius, height, cos * radius);
    }

    /// <summary>Adds a level rectangle. The two x may be given in any order.</summary>
    internal static void Flat(MeshBuilder m, float x0, float x1, float z0, float z1, float height, Color color)
    {
        (x0, x1) = (MathF.Min(x0, x1), MathF.Max(x0, x1));
        m.Quad(new(x0, height, z0), new(x0, height, z1), new(x1, height, z1), new(x1, height, z0), color);
    }
}
