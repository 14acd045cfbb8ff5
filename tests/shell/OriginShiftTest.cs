using System.Numerics;
using Streethaul.Shell;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Shell;

public class OriginShiftTest
{
    [Theory]
    [InlineData(1, 100, false)]
    [InlineData(3, 1000, false)]
    [InlineData(3, 100, true)]
    public void The_world_origin_moves_to_a_far_tile_once_the_truck_is_well_inside(int tilesEast, float fromMiddle, bool moves)
    {
        using var host = Hubs.Start();
        TileData.Instance.ClearTileData();
        _ = TileBuild.CreateTile(100, 100);
        var tile = TileBuild.CreateTile(100 + tilesEast, 100);
        TileData.Instance.SetTileReady(tile.TileID);
        PlayerTileStream stream = null!;
        host.Load("Drive", s => stream = s.Create("Truck").Add<PlayerTileStream>(t => t.playerTransform = t.Transform), additive: true);
        var place = stream.Transform.Position = tile.SceneTileCenter + new Vector3(fromMiddle, 0, 0);
        var told = Vector3.Zero;
        PlayerTileStream.onOriginShift += offset => told += offset;

        stream.CheckOriginShift();
        stream.CheckOriginShift();
        Assert.Equal(moves ? tile.SceneTileCenter : Vector3.Zero, told);
        Assert.Equal((place - told, moves), (stream.Transform.Position, TileData.ReferenceTileID == tile.TileID));
    }
}
