namespace Streethaul.Content;

/// <summary>Shows from afar where a load is picked up or dropped: a slowly turning arrow above a marked bay.</summary>
public static class JobMarkerModels
{
    /// <summary>Points down, 3 m high, its tip at height 0. Takes the "_Color".</summary>
    public static Mesh Arrow { get; } = BuildArrow();

    /// <summary>Outline of a bay for truck and trailer, along z.</summary>
    public static Mesh Bay { get; } = BuildBay();

    static Mesh BuildArrow()
    {
        var m = new MeshBuilder();
        var color = Palette.Painted();
        m.Lathe([new(0, 0, color), new(1.2f, 1.4f, color * 0.85f), new(0.5f, 1.4f, color), new(0.5f, 3, color), new(0, 3, color)], 4);
        return m.ToMesh("JobArrow");
    }

    static Mesh BuildBay()
    {
        const float x = 2.4f, z = 10, line = 0.3f, corner = 2.2f, height = 0.03f;
        var (m, color) = (new MeshBuilder(), Palette.Painted());
        foreach (var (sx, sz) in (ReadOnlySpan<(int, int)>)[(1, 1), (1, -1), (-1, 1), (-1, -1)])
        {
            StreetPieces.Flat(m, sx * x, sx * (x - corner), MathF.Min(sz * z, sz * (z - line)), MathF.Max(sz * z, sz * (z - line)), height, color);
            StreetPieces.Flat(m, sx * x, sx * (x - line), MathF.Min(sz * (z - line), sz * (z - corner * 2)), MathF.Max(sz * (z - line), sz * (z - corner * 2)), height, color);
        }
        return m.ToMesh("JobBay");
    }
}
