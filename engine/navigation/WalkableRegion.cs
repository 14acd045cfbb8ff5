using Clipper2Lib;

namespace Streethaul.Engine;

/// <summary>Ground of one height and area, without the strip along its walls that an agent's middle can't reach.</summary>
sealed record WalkableRegion(Paths64 Ground, float Height, int Area)
{
    public Rect64 Bounds { get; } = Clipper.GetBounds(Ground);

    public static List<WalkableRegion> Of(IEnumerable<WalkableOutline> outlines, float radius)
    {
        var regions = new List<WalkableRegion>();
        foreach (var floor in FloorsOf(outlines))
            AddRegions(regions, floor, radius);
        return regions;
    }

    /// <summary>The outlines of each storey: within it one can walk from any height to the next.</summary>
    static List<List<WalkableOutline>> FloorsOf(IEnumerable<WalkableOutline> outlines)
    {
        var floors = new List<List<WalkableOutline>>();
        foreach (var outline in outlines.OrderBy(outline => outline.Height))
        {
            if (floors.Count == 0 || outline.Height - floors[^1][^1].Height > WalkableOutline.StepHeight)
                floors.Add([]);
            floors[^1].Add(outline);
        }
        return floors;
    }

    static void AddRegions(List<WalkableRegion> regions, List<WalkableOutline> floor, float radius)
    {
        var all = Clipper.Union(PathsOf(floor), FillRule.NonZero);
        var reached = Clipper.InflatePaths(all, -Centimetres.Of(radius), JoinType.Miter, EndType.Polygon);
        var above = new Paths64();
        foreach (var level in floor
            .GroupBy(outline => (outline.Height, outline.Area))
            .OrderByDescending(level => level.Key.Height)
            .ThenBy(level => level.Key.Area))
        {
            var own = PathsOf(level);
            var ground = Clipper.Difference(Clipper.Intersect(reached, own, FillRule.NonZero), above, FillRule.NonZero);
            above.AddRange(own);
            if (ground.Count > 0)
                regions.Add(new WalkableRegion(ground, level.Key.Height, level.Key.Area));
        }
    }

    static Paths64 PathsOf(IEnumerable<WalkableOutline> outlines) => new(outlines.Select(outline => Centimetres.Path(outline.Corners)));
}
