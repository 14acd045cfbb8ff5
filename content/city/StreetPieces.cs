namespace Streethaul.Content;

/// <summary>
/// Surfaces of the city's streets, which are all 7 m wide between their kerbs. Pavement, asphalt and paint each have one
/// height everywhere, so that streets that cross without a junction's mesh run together into one surface.
/// </summary>
public static class StreetPieces
{
    public const float Length = 12, HalfAsphalt = 3.5f, HalfWidth = 6;

    internal const float PavementHeight = 0.01f, AsphaltHeight = 0.02f, PaintHeight = 0.025f;
    const float Kerb = 0.2f, SliceLength = 2;

    internal static readonly Color Asphalt = Color.Hex("6b7078"), KerbStone = Color.Hex("b9b5ad"), Pavement = Color.Hex("c9c3b6");

    /// <summary>12 m of street along z, cut into slices so that it can be bent.</summary>
    public static Mesh Straight { get; } = BuildStraight();

    /// <summary>Round, so that it fits streets from everywhere. Its kerb lies below their asphalt.</summary>
    public static Mesh End { get; } = BuildEnd();

    static Mesh BuildEnd()
    {
        const int steps = 16;
        var m = new MeshBuilder();
        for (var i = 0; i < steps; i++)
        {
            Vector3 On(int step, float radius, float height)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * step / steps);
                return new(sin * radius, height, cos * radius);
            }
            void Ring(float from, float to, float height, Color color) =>
                m.Quad(On(i, from, height), On(i, to, height), On(i + 1, to, height), On(i + 1, from, height), color);

            m.Triangle(new(0, AsphaltHeight, 0), On(i, HalfAsphalt, AsphaltHeight), On(i + 1, HalfAsphalt, AsphaltHeight), Asphalt);
            Ring(HalfAsphalt, HalfAsphalt + Kerb, (PavementHeight + AsphaltHeight) / 2, KerbStone);
            Ring(HalfAsphalt + Kerb, HalfWidth, PavementHeight, Pavement);
        }
        return m.ToMesh("StreetEnd");
    }

    static Mesh BuildStraight()
    {
        var m = new MeshBuilder();
        for (var z = -Length / 2; z < Length / 2; z += SliceLength) AddSlice(m, z, z + SliceLength, hasPaint: true);
        foreach (var dash in (ReadOnlySpan<float>)[-4.5f, 1.5f])
            for (var half = 0; half < 2; half++) Flat(m, -0.07f, 0.07f, dash + half * 1.5f, dash + (half + 1) * 1.5f, PaintHeight, Palette.White);
        return m.ToMesh("StreetPiece");
    }

    /// <summary>The street's whole width from one z to another.</summary>
    internal static void AddSlice(MeshBuilder m, float from, float to, bool hasPaint)
    {
        Flat(m, -HalfAsphalt, HalfAsphalt, from, to, AsphaltHeight, Asphalt);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Flat(m, side * HalfAsphalt, side * (HalfAsphalt + Kerb), from, to, AsphaltHeight, KerbStone);
            Flat(m, side * (HalfAsphalt + Kerb), side * HalfWidth, from, to, PavementHeight, Pavement);
            if (hasPaint) Flat(m, side * 3.2f, side * 3.32f, from, to, PaintHeight, Palette.White);
        }
    }

    /// <summary>A level rectangle; the order of the two x doesn't matter.</summary>
    internal static void Flat(MeshBuilder m, float x0, float x1, float z0, float z1, float height, Color color)
    {
        (x0, x1) = (MathF.Min(x0, x1), MathF.Max(x0, x1));
        m.Quad(new(x0, height, z0), new(x0, height, z1), new(x1, height, z1), new(x1, height, z0), color);
    }
}
