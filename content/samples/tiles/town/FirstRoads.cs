using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>A loop of roads, so that there is traffic from the start.</summary>
static class FirstRoads
{
    const int Width = 5, Depth = 3;

    /// <param name="middle">The cell in the middle of the loop.</param>
    public static TownRecord Round(Cell middle)
    {
        var tiles = new List<TownRecord.Tile>();
        var first = middle - new Cell(Width / 2, Depth / 2);
        for (var x = 0; x < Width; x++)
            for (var y = 0; y < Depth; y++)
            {
                var isWest = x == 0;
                var isEast = x == Width - 1;
                var isSouth = y == 0;
                var isNorth = y == Depth - 1;
                if (!isWest && !isEast && !isSouth && !isNorth)
                    continue;
                var isCorner = (isWest || isEast) && (isSouth || isNorth);
                var turns = !isCorner ? isWest || isEast ? 0 : 1 : isNorth ? isEast ? 0 : 3 : isEast ? 1 : 2;
                tiles.Add(new((isCorner ? TilePages.Turn : TilePages.Straight).Name, first.X + x, first.Y + y, turns));
            }
        return new(tiles, HasQuarter: false);
    }
}
