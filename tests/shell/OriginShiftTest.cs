using System.Numerics;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tiles;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests.Shell;

public class OriginShiftTest
{
    [Fact]
    public void Near_a_corner_all_three_neighbours_are_requested_while_the_first_is_on_its_way()
    {
        using var hold = new ManualResetEventSlim();
        using var host = Hubs.Start(prepare: host => host.Web.AnswerLocally(ServerSettings.BuiltIn, _ =>
        {
            hold.Wait(10_000);
            return new(500, [], []);
        }));
        TileData.Instance.ClearTileData();
        var tile = TileBuild.CreateTile(100, 100);
        TileData.Instance.SetTileReady(tile.TileID);
        host.Load("Drive", scene => scene.Create("Truck").Add<PlayerTileStream>(stream =>
        {
            stream.playerTransform = stream.Transform;
            stream.Transform.Position = tile.SceneTileCenter + new Vector3(1100, 0, 1100);
        }), additive: true);
        for (var frame = 0; frame < 150; frame++)
            host.Step(0.1f);
        string[] neighbours = ["101/99", "101/100", "100/99"];
        var isRequested = neighbours.Select(TileDataRequester.Instance.HasPendingRequest).ToArray();
        hold.Set();
        Assert.Equal([true, true, true], isRequested);
    }

    [Fact]
    public void Where_the_map_is_missing_it_is_requested_less_and_less_often_and_the_player_is_told_once()
    {
        var asked = 0;
        var said = new List<string>();
        using var host = Hubs.Start(prepare: host => host.Web.AnswerLocally(ServerSettings.BuiltIn, question =>
        {
            asked += question.Address.AbsolutePath.EndsWith("/101/100.pbf") ? 1 : 0;
            return new(500, [], []);
        }));
        Notices.Of(host).Said += said.Add;
        TileData.Instance.ClearTileData();
        var tile = TileBuild.CreateTile(100, 100);
        TileData.Instance.SetTileReady(tile.TileID);
        host.Load("Drive", scene => scene.Create("Truck").Add<PlayerTileStream>(stream =>
        {
            stream.playerTransform = stream.Transform;
            stream.Transform.Position = tile.SceneTileCenter + new Vector3(MappingConstants.HalfTileSize + 300, 0, 0);
        }), additive: true);
        host.StepUntil(() => asked == 1, 0.1f);
        var first = host.Time.Now;
        host.StepUntil(() => asked == 10, 0.1f); // the service is asked three times in each request
        Assert.InRange(host.Time.Now - first, 6 + 12 + 24, double.MaxValue);
        Assert.Equal(["The map of this place could not be loaded."], said);
    }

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
