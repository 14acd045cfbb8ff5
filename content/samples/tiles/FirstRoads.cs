using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Lays a loop of roads, so that there is traffic from the start.</summary>
static class FirstRoads
{
    const int Width = 5, Depth = 3;

    public static List<RuntimeRoadTile> Lay(Transform parent, Cell middle)
    {
        var tiles = new List<RuntimeRoadTile>();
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
                var yaw = !isCorner ? isWest || isEast ? 0 : 90 : isNorth ? isEast ? 0 : 270 : isEast ? 90 : 180;
                tiles.Add(Add(isCorner ? TilePages.Turn : TilePages.Straight, parent, first + new Cell(x, y), yaw));
            }
        return tiles;
    }

    static RuntimeRoadTile Add(TileKind kind, Transform parent, Cell cell, float yaw)
    {
        var o = parent.Object.Scene.Create(kind.Template, parent.Object);
        o.Transform.Place(CellUtils.TileToWorld(cell, TileKind.Size), Rotations.Yaw(yaw));
        var tile = o.Get<RuntimeRoadTile>()!;
        tile.InitFlags();
        FlagUtils.RotateTileFlags(tile.ConnectionFlagArray!, yaw);
        return tile;
    }
}
