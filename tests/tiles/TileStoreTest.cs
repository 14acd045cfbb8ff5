/*
 * Checks the store of tiles and the data that a tile holds: removal in frames, readiness, the
 * scene's origin, feature slots and the frame along a tile's border. The store belongs to the
 * running host, so each test that uses it creates a host first. Marked tiles leave the store only
 * while the host steps, whereas clearing takes effect at once.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests;

public class TileStoreTest
{
    /// <summary>
    /// Stores a new tile that is not ready yet. The first tile stored in a host also sets the
    /// reference point of the scene.
    /// </summary>
    static Tile File(int column, int row)
    {
        var tile = new Tile(column, row, SceneOrigin.TileCenter(column, row));
        TileData.Instance.AddTileData(tile.TileID, tile);
        return tile;
    }

    [Fact]
    public void Marked_tiles_are_removed_one_a_frame_newest_first_and_clearing_leaves_nothing()
    {
        using var host = new Host();
        host.Load("Drive", static _ => { });
        var store = TileData.Instance;
        var removed = new List<string>();
        store.onTileRemoved += removed.AddRange;
        foreach (var column in new[] { 1, 2, 3, 4 })
            File(column, 9);
        store.SetTileReady("4/9");

        // 2/9 is marked twice, but it keeps its place and is removed once: the order is 3/9, 2/9,
        // 1/9.
        foreach (var id in new[] { "1/9", "2/9", "3/9", "2/9" })
            store.MarkTileDataForRemoval(id);
        for (var frame = 0; frame < 3; frame++)
            host.Step(0.02f);
        Assert.Equal(["3/9", "2/9", "1/9"], removed);

        // If the tile to keep is not in the store, nothing is marked. Otherwise 4/9, the only tile
        // left, would be gone after the next frame.
        store.MarkAllTileDataForRemovalExcept("not there");
        host.Step(0.02f);
        Assert.NotNull(store.GetReadyTileData("4/9"));

        // A tile that is requested again is written by workers until it is ready.
        File(4, 9);
        Assert.Null(store.GetReadyTileData("4/9"));
        Assert.Empty(TileData.ReadyTiles.ToArray());
        store.SetTileReady("4/9");
        Assert.Single(TileData.ReadyTiles.ToArray());

        // Clearing has to cope with a tile that is marked, one that is not, and a mark for an
        // identifier that was never stored.
        File(5, 9);
        store.MarkTileDataForRemoval("4/9");
        store.MarkTileDataForRemoval("never stored");
        store.ClearTileData();
        Assert.False(store.HasTile("4/9") || store.HasTile("5/9") || store.IsTileReady("4/9") || TileData.IsReferencePointSet);
        // Clearing unsets the reference point but keeps the identifier of the tile that gave it,
        // so only IsReferencePointSet tells whether there is an origin.
        Assert.Equal("1/9", TileData.ReferenceTileID);
    }

    [Fact]
    public void The_unloader_lists_the_stored_tiles_and_removes_the_named_one()
    {
        using var host = new Host();
        var unloader = host.Load("Drive", static _ => { }).Create("Unloader").Add<TileDataUnloaderTest>(u => u.removedTileID = "2/9");
        foreach (var column in new[] { 1, 2, 3 })
            File(column, 9);
        host.Step(0.02f);
        Assert.Equal(["1/9", "2/9", "3/9"], unloader.currentLoadedTiles);
        unloader.TryRemoveTile();
        // Removal needs a frame, and so does the list that shows it, hence two steps.
        for (var frame = 0; frame < 2; frame++)
            host.Step(0.02f);
        Assert.Equal(["1/9", "3/9"], unloader.currentLoadedTiles);
    }

    [Fact]
    public void The_first_tile_is_the_origin_and_far_points_are_exact_to_a_centimetre()
    {
        using var host = new Host();
        var first = File(11465, 5514);
        var east = File(11466, 5514);
        Assert.Equal(first.tileCenter, TileData.ReferencePoint);
        Assert.Equal(new Vector3(573, 0, -573), first.BoundaryFrame.innerHolePoints[2]);
        // Tile centres are given relative to the first tile, so this is the distance between
        // neighbours, about 2446.
        Assert.InRange(east.SceneTileCenter.X, 2445, 2447);

        // 1e-6 degrees to the east are 11 cm in the scene. In single precision, longitudes would have steps of 85 cm here.
        var origin = TileData.Origin;
        var a = origin.ToScene(51.128, 71.4300000);
        var b = origin.ToScene(51.128, 71.4300010);
        Assert.InRange(b.X - a.X, 0.10f, 0.13f);
        var back = origin.ToCoordinate(b);
        // ToCoordinate returns the latitude in x and the longitude in y.
        Assert.Equal((51.128, 71.430001), (Math.Round(back.x, 6), Math.Round(back.y, 6)));

        // The first host is still open here. A second one starts with a store of its own and no
        // reference point.
        using var other = new Host();
        Assert.False(TileData.IsReferencePointSet);
    }

    [Fact]
    public void Slots_keep_their_order_and_count_their_writes()
    {
        using var host = new Host();
        var tile = File(1, 1);
        var line = new Line([new(0, 0, 0), new(10, 0, 0)], null, Vector3.Zero);
        tile.AddFinalFeatures(Line.RawSlot, [line]);
        tile.AddFinalFeatures(Line.RawSlot, [line]);
        tile.ReplaceFinalFeatures(Line.FinalizedSlot, [line]);

        // Versions count writes, not features: two additions make 2, one replacement makes 1, and
        // a slot that was never written has 0.
        Assert.Equal((2, 1, 0), (tile.tileFeaturesBlock.VersionOf(Line.RawSlot), tile.tileFeaturesBlock.VersionOf(Line.FinalizedSlot),
            tile.tileFeaturesBlock.VersionOf(Road.Slot)));
        // An unwritten slot gives null if it is asked for alone, but adds nothing to a list of
        // slots. The three lines below are one finalized and two raw ones.
        Assert.Null(tile.GetFeatures<Road>(Road.Slot));
        Assert.Empty(tile.GetFeatures<Road>([Road.Slot]));
        Assert.Equal(3, tile.GetFeatures<Line>([Line.FinalizedSlot, Road.Slot, Line.RawSlot]).Count);
        Assert.Throws<InvalidCastException>(() => tile.GetFeatures<Road>(Line.RawSlot));
    }

    [Fact]
    public void A_frame_reports_where_the_next_tiles_are_needed()
    {
        using var host = new Host();
        var frame = new Tile(1, 1, Vector3.Zero).BoundaryFrame;
        (Vector3 At, bool InFrame, bool InCorner, Vector3 Direction)[] places =
        [
            (new(0, 0, 10), false, false, new(0, 0, 1)),
            (new(900, 0, 0), true, false, new(1, 0, 0)),
            (new(-900, 0, 50), true, false, new(-1, 0, 0)),
            (new(1000, 0, 1000), true, true, new Vector3(1, 0, 1) / MathF.Sqrt(2)),
        ];
        // Along a side the direction follows the main axis alone: (-900, 0, 50) gives (-1, 0, 0).
        // In a corner it is the diagonal, with both parts about 0.707. A point outside the frame,
        // such as (0, 0, 10), gets a direction too.
        foreach (var (at, inFrame, inCorner, direction) in places)
        {
            Assert.Equal((inFrame, inCorner), (frame.IsPointWithinFrame(at), frame.IsPointWithinCorners(at, out _)));
            Assert.True(Vector3.Distance(direction, frame.GetPrincipalDirectionWithCornerRespect(at)) < 1e-3f, $"at {at}");
        }
        Assert.False(frame.IsPointWithinEitherHoles(new(1300, 0, 0)));
    }

    [Fact]
    public async Task A_tile_can_be_removed_while_a_worker_still_fills_it()
    {
        using var host = new Host();
        var tile = new Tile(1, 1, Vector3.Zero);
        var work = Task.Run(() =>
        {
            // Each round writes a slot with a new name, so the set of slots grows while the other
            // thread disposes the tile again and again.
            for (var i = 0; i < 5000; i++)
                tile.AddFinalFeatures(FeatureSlot.Of<Road>(i.ToString()), Array.Empty<Road>());
        }, TestContext.Current.CancellationToken);
        while (!work.IsCompleted)
            tile.Dispose();
        await work;
        // Disposing must neither make a write fail nor drop a slot from the block.
        Assert.Equal(5000, tile.tileFeaturesBlock.Slots.Count);
    }
}
