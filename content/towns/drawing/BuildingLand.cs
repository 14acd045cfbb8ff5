using Clipper2Lib;

namespace Streethaul.Content;

/// <summary>
/// Tells where a house can be built. Streets, pavements, squares, walkways and the houses built so far are taken.
/// </summary>
/// <param name="taken">Areas that are taken from the start.</param>
/// <param name="gap">Metres between two houses.</param>
sealed class BuildingLand(PathsD taken, float gap)
{
    /// <summary>Metres.</summary>
    const float CellSize = 25;

    /// <summary>PERF: what is taken in each cell of a grid. A comparison with all that is taken would be slow in a large town.</summary>
    readonly Dictionary<(int X, int Y), PathsD> cells = [];

    /// <summary>Takes the plot for a house, unless something else lies on it or too near.</summary>
    public bool TryToTake(PathD plot)
    {
        PathsD house = [plot];
        // PERF: mostly, a corner is already taken, which is quick to find out.
        if (plot.Exists(IsTaken) || CellsOf(house).Any(cell => Clipper.Intersect(house, cell, FillRule.NonZero).Count > 0))
            return false;
        var withGap = Clipper.InflatePaths(house, gap, JoinType.Miter, EndType.Polygon);
        foreach (var cell in CellsOf(withGap))
            cell.AddRange(withGap);
        return true;
    }

    /// <summary>Whether a point is surely taken. Where the plots of two houses overlap, the answer is no.</summary>
    bool IsTaken(PointD point) =>
        Cell(Number(point.x), Number(point.y))
            .Count(ring => Clipper.PointInPolygon(point, ring) == PointInPolygonResult.IsInside) % 2 == 1;

    IEnumerable<PathsD> CellsOf(PathsD area)
    {
        var bounds = Clipper.GetBounds(area);
        for (var x = Number(bounds.left); x <= Number(bounds.right); x++)
            for (var y = Number(bounds.top); y <= Number(bounds.bottom); y++)
                yield return Cell(x, y);
    }

    static int Number(double metres) => (int)Math.Floor(metres / CellSize);

    PathsD Cell(int x, int y)
    {
        if (!cells.TryGetValue((x, y), out var cell))
            cells[(x, y)] = cell =
                Clipper.RectClip(new RectD(x * CellSize, y * CellSize, (x + 1) * CellSize, (y + 1) * CellSize), taken);
        return cell;
    }
}
