using System.Numerics;
using Clipper2Lib;

namespace Streethaul.Engine;

/// <summary>Builds one tile: cuts it out of the ground, removes the holes, and splits the rest into triangles.</summary>
static class TileCutter
{
    const int Growth = 2; // centimetres by which a hole is enlarged at each attempt
    const int MostGrowth = 20; // centimetres

    /// <summary>The most by which <see cref="Triangles"/> enlarges a hole in addition to the agent's radius, in metres.</summary>
    public const float MostMargin = MostGrowth * 0.01f;

    public static NavigationTile Cut(TileCell cell, List<WalkableRegion> regions, List<NavigationHole> holes, float radius)
    {
        var tile = new NavigationTile();
        foreach (var region in regions)
        {
            if (!region.Bounds.Intersects(cell.Area))
                continue;
            var ground = Cut(region.Ground, cell.Area);
            var blocking = holes.FindAll(hole => hole.Blocks(region.Height));
            if (ground.Count > 0)
                tile.Add(Triangles(ground, blocking, radius), region.Height, region.Area);
        }
        tile.JoinOwnEdges();
        return tile;
    }

    /// <summary>
    /// Returns the ground in a tile. PERF: the quick function for rectangles first removes what is far away. It is a centimetre off at
    /// times, so it doesn't cut the border: slivers of ground remained there, on which people walked through houses.
    /// </summary>
    static Paths64 Cut(Paths64 ground, Rect64 tile)
    {
        const long margin = 100; // centimetres
        var around = new Rect64(tile.left - margin, tile.top - margin, tile.right + margin, tile.bottom + margin);
        return Clipper.Intersect(Clipper.RectClip(around, ground), [tile.AsPath()], FillRule.NonZero);
    }

    /// <summary>
    /// Splits the ground into triangles. The library sometimes misses a part or covers it twice. This method then tries again with slightly
    /// larger holes or, if there are none, with slightly smaller ground.
    /// </summary>
    static Paths64 Triangles(Paths64 ground, List<NavigationHole> holes, float radius)
    {
        for (var growth = 0; ; growth += Growth)
        {
            var free = Clipper.Difference(ground, PathsOf(holes, radius + growth * 0.01f), FillRule.NonZero);
            if (growth > 0 && holes.Count == 0)
                free = Clipper.InflatePaths(free, -growth / Growth, JoinType.Miter, EndType.Polygon);
            if (free.Count == 0)
                return free;
            var result = Clipper.Triangulate(free, out var triangles);
            if (result == TriangulateResult.success && IsComplete(free, triangles) || growth == MostGrowth)
                return triangles;
        }
    }

    static bool IsComplete(Paths64 free, Paths64 triangles)
    {
        double area = 0;
        foreach (var triangle in triangles)
            area += Math.Abs(Clipper.Area(triangle));
        return Math.Abs(area - Clipper.Area(free)) < 1;
    }

    static Paths64 PathsOf(List<NavigationHole> holes, float margin) => new(holes.Select(hole =>
        Centimetres.Path(Enumerable.Range(0, 4).Select(i => hole.Corner(i, margin)).Select(corner => new Vector2(corner.X, corner.Z)))));
}
