/*
 * Drives the tile requesters in a started game whose web answers come from a function in each
 * test. A test requests tiles, steps the host until a callback, an event or the state of the store
 * shows the outcome, and then checks the store, the callbacks and the log. The requesters and the
 * store are reached through static instances, so the host has to be started first. Some answers
 * are missing, late or too large, and some tiles are removed halfway, to see that a request still
 * ends and its tile can be asked for again.
 */
using System.IO.Compression;
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.Util;
using Streethaul.VectorTiles;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class TileRequestTest
{
    [Fact]
    public void Tiles_that_are_requested_together_each_get_their_own_streets()
    {
        using var host = MapGame.Start(MapGame.Packed);
        var events = new List<string>();
        // The listeners are added before the first request, so that no event of a tile can be
        // missed.
        TileDataRequester.TileDataProcessed += (ids, _, _) => events.Add($"ready {ids[0]}");
        TileDataRequester.TileDataPostProcessed += (ids, _) => events.Add($"furnished {ids[0]}");
        var requester = TileDataRequester.Instance;
        string[] wanted = ["11443/5471", "11444/5471", "11444/5472"];
        foreach (var id in wanted)
        {
            var (column, row) = (int.Parse(id.Split('/')[0]), int.Parse(id.Split('/')[1]));
            Assert.True(requester.RequestTile(column, row, eTileRoutine.StandardVisualization, done => events.Add($"callback {done}")));
            // The same tile is still pending from the line above, so the second request is refused
            // and must not lead to a second set of events.
            Assert.False(requester.RequestTile(column, row, eTileRoutine.StandardVisualization));
        }
        // Three tiles with three events each: ready, callback and furnished.
        host.StepUntil(() => events.Count == 9);

        Assert.Empty(host.LogLines.Of(LogLevel.Warning));
        foreach (var id in wanted)
        {
            // Events of different tiles may be interleaved. Each text ends with the tile's
            // identifier, so the filter leaves the three events of one tile in the order in which
            // they came.
            Assert.Equal([$"ready {id}", $"callback {id}", $"furnished {id}"], events.Where(e => e.EndsWith(id)));
            var tile = TileData.Instance.GetReadyTileData(id)!;
            // The same tile is built once more on its own. If tiles that are built together mixed
            // up their data, the lengths of their streets would differ from this result.
            Assert.Equal(Lengths(CityTile.At(tile.canonicalTileIDX, tile.canonicalTileIDY).Build()), Lengths(tile));
        }
    }

    /// <summary>
    /// The lengths of the streets, in slot order, serve as a fingerprint of a tile. The slot must
    /// have been written, because an unwritten one gives null.
    /// </summary>
    static float[] Lengths(Tile tile) => [.. tile.GetFeatures<Road>(Road.Slot)!.Select(road => road.distance)];

    /// <summary>
    /// The first value only labels the case in the test report. A null answer stands for a request
    /// that brings no data at all.
    /// </summary>
    [Theory]
    [InlineData("no answer", null)]
    [InlineData("cut off", "1F 8B 08 00 00 00")]
    [InlineData("no tile", "3C 68 74 6D 6C 3E")]
    public void An_unreadable_tile_is_reported_once_and_can_be_requested_again(string _, string? hex)
    {
        using var host = MapGame.Start(_ => hex is null ? null : Convert.FromHexString(hex.Replace(" ", "")));
        var failed = 0;
        var completed = 0;
        // The second round shows that a failure ends the pending request: RequestTile has to
        // return true again and report a second failure, while the log still holds just one
        // warning.
        for (var attempt = 1; attempt <= 2; attempt++)
        {
            Assert.True(TileDataRequester.Instance.RequestTile(1, 1, eTileRoutine.StandardVisualization, _ => completed++, _ => failed++));
            host.StepUntil(() => failed == attempt);
        }
        Assert.Equal(0, completed);
        Assert.Single(host.LogLines.Of(LogLevel.Warning));
        Assert.Null(TileData.Instance.GetTileData("1/1"));
    }

    [Theory]
    [InlineData("gzip")]
    [InlineData("deflate")]
    [InlineData("br")]
    [InlineData("zstd")]
    public void A_tile_can_use_every_compression_that_the_request_allows(string encoding)
    {
        // The stored tile is unpacked first, so that the same content can be packed again with the
        // compression under test.
        var plain = Gzip.Unpack(MapGame.Packed("11443/5471"));
        var tile = Packed(plain, encoding);
        // These are 65 MiB of zeros, which shrink to a small answer. The size shows only while the
        // answer is unpacked, so the limit has to apply there and not just to the received bytes.
        var tooMuch = Packed(new byte[65 << 20], encoding);
        using var host = MapGame.Start(static _ => null);
        // The answers are whole responses here, because the game has to choose the unpacking by
        // the Content-Encoding header. Any address other than that of the wanted tile gets the
        // oversized answer.
        host.Web.AnswerLocally(
            ServerSettings.BuiltIn,
            question =>
                new(200, [new("Content-Encoding", encoding)], question.Address.AbsolutePath.EndsWith("/11443/5471.pbf") ? tile : tooMuch));
        var failed = false;
        TileDataRequester.Instance.RequestTile(11443, 5471, eTileRoutine.CountingFeatures);
        TileDataRequester.Instance.RequestTile(1, 1, eTileRoutine.CountingFeatures, null, _ => failed = true);
        // The good tile was requested without callbacks, so its success is read from the store.
        host.StepUntil(() => failed && TileData.Instance.IsTileReady("11443/5471"));
        // The single warning belongs to the oversized tile. A second one would mean that the good
        // tile caused trouble too.
        Assert.Contains("far too much", Assert.Single(host.LogLines.Of(LogLevel.Warning)));
    }

    /// <summary>
    /// Packs bytes as a web server would for the given encoding. In HTTP, "deflate" means the zlib
    /// format, hence ZLibStream and not DeflateStream. The packing stream has to be disposed before
    /// the result is read, since it writes its last bytes only then.
    /// </summary>
    static byte[] Packed(byte[] plain, string encoding)
    {
        using var packed = new MemoryStream();
        using (Stream packing = encoding switch
        {
            "deflate" => new ZLibStream(packed, CompressionLevel.Fastest),
            "br" => new BrotliStream(packed, CompressionLevel.Fastest),
            "zstd" => new ZstdSharp.CompressionStream(packed),
            _ => new GZipStream(packed, CompressionLevel.Fastest),
        })
            packing.Write(plain);
        return packed.ToArray();
    }

    [Fact]
    public void The_game_stays_playable_with_empty_and_late_tiles()
    {
        // Declared before the host, so it is disposed after it: a worker may still wait at the
        // gate while the host is in use.
        using var gate = new ManualResetEventSlim();
        using var host = MapGame.Start(tile =>
        {
            // Holds back the answer for 2/2 until the test opens the gate. The other tile gets an
            // empty answer at once.
            if (tile == "2/2")
                gate.Wait();
            return [];
        });
        var events = new List<string>();
        var requester = TileDataRequester.Instance;
        requester.RequestTile(1, 2, eTileRoutine.StandardVisualization, id => events.Add($"ready {id}"), id => events.Add($"failed {id}"));
        // The blocked answer can't arrive before the gate opens, so this request can end only by
        // running out of patience. A short patience keeps the test quick.
        ServerSettings.Current.Patience = TimeSpan.FromMilliseconds(300);
        requester.RequestTile(2, 2, eTileRoutine.StandardVisualization, id => events.Add($"ready {id}"), id => events.Add($"failed {id}"));
        host.StepUntil(() => events.Count == 2);
        // Opened only after both events have come, so the failure of 2/2 can't be due to its
        // answer. It also lets the waiting worker finish.
        gate.Set();
        // Sorted, because either tile may be the first to end.
        Assert.Equal(["failed 2/2", "ready 1/2"], events.Order());
        Assert.False(requester.HasPendingRequest("2/2"));
        // An empty answer still makes a ready tile, whose street slot is written but holds an
        // empty list. Null would mean that the slot was never written.
        Assert.Empty(TileData.Instance.GetReadyTileData("1/2")!.GetFeatures<Road>(Road.Slot)!);
    }

    [Fact]
    public void A_tile_that_is_removed_while_it_is_built_is_never_returned()
    {
        using var host = MapGame.Start(MapGame.Packed);
        var events = new List<string>();
        TileDataRequester.TileDataProcessed += (ids, _, _) => events.Add($"ready {ids[0]}");
        TileDataRequester.Instance.RequestTile(11443, 5471, eTileRoutine.StandardVisualization, id => events.Add($"callback {id}"), id =>
            events.Add($"failed {id}"));
        // A tile is in the store as soon as its building begins, well before it is ready. This is
        // the moment in which the removal has to hit it.
        host.StepUntil(() => TileData.Instance.HasTile("11443/5471"));
        TileData.Instance.RemoveTileData("11443/5471");
        host.StepUntil(() => events.Count > 0);
        // Some more frames pass after the first event, so that a late ready event or callback of
        // the removed tile would still be caught by the check below.
        for (var i = 0; i < 20; i++)
            host.Step(0.02f);
        Assert.Equal(["failed 11443/5471"], events);
        Assert.False(TileData.Instance.IsTileReady("11443/5471"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tile_whose_requester_was_switched_off_while_it_was_built_can_be_requested_again(bool isOfBatch)
    {
        using var host = MapGame.Start(MapGame.Packed);
        SceneComponent requester = isOfBatch ? ProcessQueueTileDataRequester.Instance : TileDataRequester.Instance;
        Request();
        host.StepUntil(static () => TileData.Instance.HasTile("11443/5471"));
        // Switching the object off drops the unfinished tile from the store at once, without
        // another frame. If it stayed, it would be a tile that nobody completes.
        requester.Object.SetActive(false);
        Assert.False(TileData.Instance.HasTile("11443/5471"));
        requester.Object.SetActive(true);
        // This request would come to nothing if the requester still regarded the tile as pending
        // from before it was switched off.
        Request();
        host.StepUntil(static () => TileData.Instance.IsTileReady("11443/5471"));

        void Request()
        {
            if (isOfBatch)
                ProcessQueueTileDataRequester.Instance.RequestTiles([new(14, 11443, 5471)], eTileRoutine.CountingFeatures);
            else
                TileDataRequester.Instance.RequestTile(11443, 5471, eTileRoutine.CountingFeatures);
        }
    }

    [Fact]
    public void A_tile_fails_if_a_listener_does_and_can_be_requested_again()
    {
        using var host = MapGame.Start(MapGame.Packed);
        var failed = new List<string>();
        var requester = TileDataRequester.Instance;
        // The two listeners fail at different stages, one after fetching and one after parsing.
        // Either exception has to end as a failure of the tile and not leave the request pending.
        requester.TileDataFetched += static (_, _, _) => throw new InvalidOperationException("The listener fails.");
        requester.RequestTile(11443, 5471, eTileRoutine.CountingFeatures, null, failed.Add);
        var single = SimpleTileDataRequester.Instance;
        single.TileDataParsed += static _ => throw new InvalidOperationException("The listener fails.");
        // This requester reports column and row, so the identifier is put together here to compare
        // both failures in one list.
        single.TileDataFetchingFailed += (column, row) => failed.Add(TileData.GetIdentifier(column, row));
        single.RequestTile(11444, 5471);
        host.StepUntil(() => failed.Count == 2);
        Assert.Equal(["11443/5471", "11444/5471"], failed.Order());
        Assert.False(requester.HasPendingRequests);
    }

    [Fact]
    public void A_tile_of_a_batch_that_is_removed_while_it_is_built_does_not_count_as_ready()
    {
        using var host = MapGame.Start(MapGame.Packed);
        var isOver = false;
        // The callback tells that the batch is over, not that its tiles are ready. It must come
        // even though the only tile has been removed, or whoever waits for the batch would wait
        // forever.
        ProcessQueueTileDataRequester.Instance.RequestTiles([new(14, 11443, 5471)], eTileRoutine.CountingFeatures, () => isOver = true);
        host.StepUntil(() => TileData.Instance.HasTile("11443/5471"));
        TileData.Instance.RemoveTileData("11443/5471");
        host.StepUntil(() => isOver);
        Assert.False(TileData.Instance.IsTileReady("11443/5471"));
    }

    [Theory]
    [InlineData("one by one")]
    [InlineData("side by side")]
    public void Tiles_of_an_abandoned_route_do_not_appear_in_the_next_drive(string how)
    {
        // The store is cleared at two moments: right after the request, and once a first tile has
        // been stored, which shows in the reference point being set.
        foreach (var isStoredAlready in (bool[])[false, true])
        {
            using var host = MapGame.Start(MapGame.Packed);
            var route = (GameTileID[])[new(14, 11443, 5471), new(14, 11444, 5471)];
            var isOver = false;
            if (how == "one by one")
                TileDataRequester.Instance.RequestTiles(route, eTileRoutine.CountingFeatures, () => isOver = true);
            else
                ProcessQueueTileDataRequester.Instance.RequestTiles(route, eTileRoutine.CountingFeatures, () => isOver = true);
            if (isStoredAlready)
                host.StepUntil(() => TileData.IsReferencePointSet);
            TileData.Instance.ClearTileData();
            // An abandoned route still reports its end. Only then is it certain that no tile of it
            // can arrive late.
            host.StepUntil(() => isOver);
            // Storing a tile sets the reference point if there is none, so a late tile would show
            // here and would also shift the origin of the next drive.
            Assert.False(TileData.IsReferencePointSet);
            Assert.DoesNotContain(route, id => TileData.Instance.HasTile(id) || TileData.Instance.IsTileReady(id.GetIdentifier()));
        }
    }

    [Fact]
    public void A_tile_of_a_prepared_route_is_requested_again_after_an_error()
    {
        var asked = 0;
        // Only the first answer is missing. The count is interlocked because answers may be
        // fetched on several threads.
        using var host = MapGame.Start(tile => Interlocked.Increment(ref asked) == 1 ? null : MapGame.Packed(tile));
        var isOver = false;
        ProcessQueueTileDataRequester.Instance.RequestTiles([new(14, 11443, 5471)], eTileRoutine.CountingFeatures, () => isOver = true);
        host.StepUntil(() => isOver);
        // Two questions for one tile: the failed one and a single repetition, which the batch
        // makes by itself.
        Assert.Equal((2, true), (asked, TileData.Instance.IsTileReady("11443/5471")));
    }

    [Fact]
    public async Task A_worker_that_runs_longer_than_the_game_creates_no_new_store()
    {
        using var gate = new ManualResetEventSlim();
        var host = MapGame.Start(MapGame.Packed);
        TileData.SetReferencePoint(Vector3.One, "1/1");
        // The captured context carries the ambient state that ties work to its game, and Task.Run
        // below passes it on in the same way. Running in it after Quit therefore looks like
        // leftover work of the closed game.
        var game = ExecutionContext.Capture()!;
        var worker = Task.Run(() =>
        {
            gate.Wait();
            return TileData.Origin;
        });
        // The worker is held at the gate until the game is closed, so it asks for the origin too
        // late. It must get an exception, as a newly created store would belong to no running
        // game.
        host.Quit();
        gate.Set();
        // Work on the thread that has closed the game must not create a store either.
        Assert.Throws<InvalidOperationException>(() => ExecutionContext.Run(game, static _ => _ = TileData.Origin, null));
        await Assert.ThrowsAsync<InvalidOperationException>(() => worker);
        Assert.Empty(host.Scenes);
    }

    [Fact]
    public void Two_requesters_share_three_tiles_and_a_broken_tile_frees_its_requester()
    {
        using var host = MapGame.Start(tile => tile == "1/1" ? null : MapGame.Packed(tile));
        var requester = ConcurrentTileDataRequester.Instance;
        requester.requesterInstances =
        [
            requester.Object.Add<TileDataRequesterInstance>(),
            requester.Object.Add<TileDataRequesterInstance>()
        ];
        var parsed = new List<string>();
        requester.TileDataParsed += parsed.Add;
        // Column and row are both 1, so the manual request is for 1/1, the tile without an answer.
        requester.manualCanonicalTileId_X = requester.manualCanonicalTileId_Y = 1;
        requester.RequestManualTile();
        requester.TryRequest(11443, 5471);
        requester.TryRequest(11444, 5471);
        // RequestTile refuses a tile while both instances are busy. TryRequest took a third tile
        // just before, and that one is still parsed later.
        Assert.False(requester.RequestTile(11445, 5471));
        // Two of three, because 1/1 fails. Its instance must become free again all the same, which
        // the check of isBusy shows.
        host.StepUntil(() => parsed.Count == 2);
        Assert.Equal(["11443/5471", "11444/5471"], parsed.Order());
        Assert.All(requester.requesterInstances, r => Assert.False(r.isBusy));
        Assert.NotEmpty(TileData.Instance.GetTileData("11443/5471")!.GetFeatures<Line>(Line.RawSlot)!);
    }

    [Fact]
    public void The_game_finds_a_building_with_room_for_a_yard_beside_a_road()
    {
        using var host = new Host();
        var tile = CityTile.Densest.Build();
        List<Vector3> Square(float half) => [new(-half, 0, -half), new(half, 0, -half), new(half, 0, half), new(-half, 0, half)];
        // Square(3) is a yard of 6 by 6.
        var found = Game_Tile.Tile_GetRandomBuildingFeatureWithCloseRoadNeighbors(tile, Square(3));
        // The appearanceID is the index of the building in its slot, whereas featureID holds the
        // building's own id.
        var building = tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot)![found.appearanceID];
        Assert.Equal((tile.TileID, building.id, building.featureCenter), (found.tileID, found.featureID, found.position));
        Assert.True(Game_Tile.Roads_HasRoadWithinDistance(tile.GetFeatures<Road>(Road.Slot)!, found.position, 50));
        // No building has room for a yard of 1000 by 1000. The search then returns the tile's
        // identifier with zeros instead of null or an exception.
        Assert.Equal(
            new(tile.TileID, 0, 0, Vector3.Zero),
            Game_Tile.Tile_GetRandomBuildingFeatureWithCloseRoadNeighbors(tile, Square(500)));
    }
}
