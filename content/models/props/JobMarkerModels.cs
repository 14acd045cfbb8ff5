namespace Streethaul.Content;

/// <summary>
/// Markers that show from afar where a load is picked up or delivered: a slowly
/// turning arrow above a ring of light. The material's "_Color" tints both.
/// </summary>
public static class JobMarkerModels
{
    /// <summary>
    /// An arrow that points down, with its tip at height 0. It is drawn without lighting, so its sides have shades of their own.
    /// </summary>
    public static Mesh Arrow { get; } = BuildArrow();

    /// <summary>A ring that suits a street of any direction. It is as wide as the area in which a truck counts as arrived.</summary>
    public static Mesh Ring { get; } = BuildRing();

    static Mesh BuildArrow()
    {
        const int sides = 4;
        Vector2[] outline = [new(0.02f, 0), new(1.7f, 2), new(0.7f, 2), new(0.7f, 4.2f), new(0.02f, 4.2f)];
        var m = new MeshBuilder();
        for (var side = 0; side < sides; side++)
            for (var i = 1; i < outline.Length; i++)
                AddBand(m, side, sides, outline[i - 1], outline[i], Shade(side), Shade(side));
        return m.ToMesh("JobArrow");

        static Color Shade(int side) => side % 2 == 0 ? Color.White : new(0.8f, 0.8f, 0.8f);
    }

    static Mesh BuildRing()
    {
        const int sides = 36;
        const float radius = 7, line = 0.4f, ground = 0.04f;
        var m = new MeshBuilder();
        var transparent = Color.White.WithAlpha(0);
        for (var side = 0; side < sides; side++)
        {
            AddBand(m, side, sides, new(radius, ground), new(radius - line, ground), Color.White, Color.White);
            AddBand(m, side, sides, new(radius - line, ground), new(radius / 2, ground), Color.White.WithAlpha(0.3f), transparent);
            AddBand(m, side, sides, new(radius, ground), new(radius, 1.8f), Color.White.WithAlpha(0.5f), transparent);
        }
        return m.ToMesh("JobRing");
    }

    /// <summary>Adds one side of the surface between two circles. Each circle is given by its radius and its height.</summary>
    static void AddBand(MeshBuilder m, int side, int sides, Vector2 from, Vector2 to, Color first, Color second) =>
        m.Quad(StreetPieces.OnCircle(side, sides, from.X, from.Y), StreetPieces.OnCircle(side + 1, sides, from.X, from.Y),
            StreetPieces.OnCircle(side + 1, sides, to.X, to.Y), StreetPieces.OnCircle(side, sides, to.X, to.Y), first, second);
}
