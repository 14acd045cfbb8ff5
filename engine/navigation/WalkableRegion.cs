using Clipper2Lib;

namespace Streethaul.Engine;

/// <summary>
/// Ground with the same height and the same area number. It ends so far from walls that an agent has room for its radius.
/// </summary>
sealed record WalkableRegion(Paths64 Ground, float Height, int Area)
{
    /// <summary>The free height that an agent needs, in metres.</summary>
    const float Headroom = 2;

    public Rect64 Bounds { get; } = Clipper.GetBounds(Ground);

    public static List<WalkableRegion> Of(IEnumerable<WalkableOutline> outlines, float radius)
    {
        var regions = new List<WalkableRegion>();
        foreach (var storey in StoreysOf(outlines))
            AddRegions(regions, storey, radius);
        return regions;
    }

    /// <summary>Groups the outlines so that agents can walk between all outlines of a group, step by step.</summary>
    static List<List<WalkableOutline>> StoreysOf(IEnumerable<WalkableOutline> outlines)
    {
        var storeys = new List<List<WalkableOutline>>();
        foreach (var outline in outlines)
        {
            var joined = storeys.FindAll(storey => storey.Exists(other => IsStepBetween(outline, other)));
            storeys.RemoveAll(joined.Contains);
            storeys.Add([.. joined.SelectMany(static storey => storey), outline]);
        }
        return storeys;
    }

    static bool IsStepBetween(WalkableOutline one, WalkableOutline other) =>
        MathF.Abs(one.Height - other.Height) <= WalkableOutline.StepHeight && Touch(one, other);

    static bool Touch(WalkableOutline one, WalkableOutline other)
    {
        const double overlap = 1; // centimetres; without it, two pieces that only share an edge wouldn't touch
        var grown = Clipper.InflatePaths(PathsOf([one]), overlap, JoinType.Miter, EndType.Polygon);
        return Clipper.Intersect(grown, PathsOf([other]), FillRule.NonZero).Count > 0;
    }

    /// <summary>
    /// Adds the ground of one group. Since steps can connect a bridge with the ground below it, a higher piece removes lower ground only if
    /// there is too little height to walk under it.
    /// </summary>
    static void AddRegions(List<WalkableRegion> regions, List<WalkableOutline> storey, float radius)
    {
        var above = new List<WalkableOutline>();
        foreach (var level in storey
            .GroupBy(outline => (outline.Height, outline.Area))
            .OrderByDescending(level => level.Key.Height)
            .ThenBy(level => level.Key.Area))
        {
            var near = storey.Where(outline => MathF.Abs(outline.Height - level.Key.Height) < Headroom);
            var around = Clipper.Union(PathsOf(near), FillRule.NonZero);
            var reached = Clipper.InflatePaths(around, -Centimetres.Of(radius), JoinType.Miter, EndType.Polygon);
            var own = Clipper.Intersect(reached, PathsOf(level), FillRule.NonZero);
            var low = above.Where(outline => outline.Height - level.Key.Height < Headroom);
            var ground = Clipper.Difference(own, PathsOf(low), FillRule.NonZero);
            above.AddRange(level);
            if (ground.Count > 0)
                regions.Add(new WalkableRegion(ground, level.Key.Height, level.Key.Area));
        }
    }

    static Paths64 PathsOf(IEnumerable<WalkableOutline> outlines) => new(outlines.Select(outline => Centimetres.Path(outline.Corners)));
}
