namespace Streethaul.Content;

/// <summary>
/// Surfaces of the city's streets, which are all 7 m wide between their kerbs. What belongs to one kind lies at one height
/// everywhere, the middle of the road above its edges and those above the pavement: where streets run into each other, one
/// road hides the other's edge lines, kerbs and pavements, and they become one surface.
/// </summary>
public static class StreetPieces
{
    public const float Length = 12, HalfAsphalt = 3.5f, HalfWidth = 6, KerbWidth = 0.36f;

    internal const float PavementHeight = 0.01f, KerbHeight = 0.0125f, EndHeight = 0.015f, EdgeHeight = 0.0175f, AsphaltHeight = 0.02f,
        PaintHeight = 0.0225f, JunctionHeight = 0.025f, CrossingHeight = 0.0275f;

    const float EdgeLine = 3.2f, EdgeLineWidth = 0.12f, SliceLength = 1.5f;

    /// <summary>Every layer reaches a little under the one above it, so that nothing shines through between them.</summary>
    const float Under = 0.05f;

    internal static readonly Color Asphalt = Color.Hex("63676f"), Pavement = Color.Hex("bfb7a9");
    internal static readonly Color Slabs = Pavement.WithAlpha(StreetSurface.Slabs);
    internal static readonly Color KerbFoot = Color.Hex("d9d6cf").WithAlpha(StreetSurface.KerbFoot), KerbBack = KerbFoot.WithAlpha(StreetSurface.KerbBack);

    /// <summary>12 m of street along z, cut into slices so that it can be bent.</summary>
    public static Mesh Straight { get; } = BuildStraight();

    /// <summary>Round, so that it closes a street or leads on to any other.</summary>
    public static Mesh End { get; } = BuildEnd();

    static Mesh BuildStraight()
    {
        var m = new MeshBuilder();
        for (var z = -Length / 2; z < Length / 2; z += SliceLength) AddSlice(m, z, z + SliceLength);
        foreach (var dash in (ReadOnlySpan<float>)[-4.5f, 1.5f])
            for (var half = 0; half < 2; half++) Flat(m, -0.07f, 0.07f, dash + half * 1.5f, dash + (half + 1) * 1.5f, PaintHeight, Palette.White);
        m.Weld();
        return m.ToMesh("StreetPiece");
    }

    static void AddSlice(MeshBuilder m, float from, float to)
    {
        Flat(m, -EdgeLine, EdgeLine, from, to, AsphaltHeight, Asphalt);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Flat(m, side * (EdgeLine - Under), side * (EdgeLine + EdgeLineWidth), from, to, EdgeHeight, Palette.White);
            Flat(m, side * (EdgeLine + EdgeLineWidth), side * HalfAsphalt, from, to, EdgeHeight, Asphalt);
            AddKerb(m, side, from, to);
        }
    }

    /// <summary>The kerb and the pavement behind it.</summary>
    internal static void AddKerb(MeshBuilder m, int side, float from, float to)
    {
        var (foot, back, (near, far)) = (side * (HalfAsphalt - Under), side * (HalfAsphalt + KerbWidth), side > 0 ? (from, to) : (to, from));
        m.Quad(new(foot, KerbHeight, near), new(foot, KerbHeight, far), new(back, KerbHeight, far), new(back, KerbHeight, near), KerbFoot, KerbBack);
        Flat(m, side * (HalfAsphalt + KerbWidth - Under), side * HalfWidth, from, to, PavementHeight, Slabs);
    }

    static Mesh BuildEnd()
    {
        var m = new MeshBuilder();
        AddRing(m, 0, HalfAsphalt, EndHeight, Asphalt, Asphalt);
        AddRing(m, HalfAsphalt - Under, HalfAsphalt + KerbWidth, KerbHeight, KerbFoot, KerbBack);
        AddRing(m, HalfAsphalt + KerbWidth - Under, HalfWidth, PavementHeight, Slabs, Slabs);
        m.Weld();
        return m.ToMesh("StreetEnd");
    }

    static void AddRing(MeshBuilder m, float inner, float outer, float height, Color inside, Color outside)
    {
        const int steps = 16;
        for (var i = 0; i < steps; i++)
            m.Quad(OnCircle(i + 1, steps, inner, height), OnCircle(i, steps, inner, height),
                OnCircle(i, steps, outer, height), OnCircle(i + 1, steps, outer, height), inside, outside);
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
