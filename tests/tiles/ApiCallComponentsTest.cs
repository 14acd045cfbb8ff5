/*
 * Runs web calls and tile requests in a Host whose web questions are answered by the test itself.
 * Results arrive while the host steps, so the tests write down what they hear, step until enough
 * has come, and then compare content and order. The first test follows a posted call to its
 * listeners, the second follows a tile through the requester's events, and the third lets a
 * processing step throw and checks what the waiting routine is told and what is left on disk.
 */
using System.Collections;
using System.Text;
using System.Text.Json.Nodes;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class ApiCallComponentsTest
{
    sealed class Fee : DataTransferObject
    {
        public int Amount { get; set; }
    }

    sealed class FeeAccess(JsonNode answer) : DataAccessObject<Fee>(answer);

    /// <summary>
    /// Prepare gives the address, and OnSuccess wraps the answer and announces it. Listeners
    /// subscribe to the type, not to an object, so one subscription hears the north call as well as
    /// the south one.
    /// </summary>
    sealed class FeeCall : PostAPICall<FeeAccess, Fee>
    {
        protected override void Prepare() => url = "fees";

        public override void OnSuccess(JsonObject answer)
        {
            dao = new FeeAccess(answer);
            Announce(dao);
        }

        public override void OnFail(string error) => Log.Error(error);
    }

    [Fact]
    public void The_result_of_a_call_reaches_earlier_and_later_listeners()
    {
        using var host = new Host();
        host.SetService(new ServerSettings { ApiHost = "api" });
        var asked = new List<string>();
        var heard = new List<string>();
        host.Web.AnswerLocally("api", question =>
        {
            // The lock keeps the list whole if questions are answered on other threads.
            lock (asked)
                asked.Add($"{question.Address.AbsolutePath} {Encoding.UTF8.GetString(question.Body!)}");
            return new(200, [], """{"amount":40}"""u8.ToArray());
        });
        Scene? scene = null;
        host.Load("Bridge", s =>
        {
            // Must be set before the next line, because Call creates its object in this scene.
            scene = s;
            s.Create("At once").Add<APICallOnStart>(c => c.apiCallOnEnd = Call("north"));
        });
        FeeCall.Subscribe(fee => heard.Add($"first {fee.DataTransferObject.Amount}"));
        host.StepUntil(() => heard.Count == 1);
        scene!.Create("Later").Add<FireAPICallWithDelay>(c =>
        {
            c.apiCallOnEnd = Call("south");
            c.delay = 0.5f;
        });
        // Kept in a variable so that Unsubscribe gets the same delegate as Subscribe.
        Action<FeeAccess> second = fee => heard.Add($"second {fee.DataTransferObject.Amount}");
        FeeCall.Subscribe(second);
        // No step runs between subscribing and this line, so "second 40" can only come from
        // Subscribe handing over the earlier north result at once. The listener is gone before the
        // south answer, which is why the list ends with "first 40" alone.
        FeeCall.Unsubscribe(second);
        host.StepUntil(() => heard.Count == 3);
        Assert.Equal(["first 40", "second 40", "first 40"], heard);
        Assert.Equal(["/fees bridge=north", "/fees bridge=south"], asked);

        FeeCall Call(string bridge) =>
            scene!.Create(bridge).Add<FeeCall>(c => c.PostAPIArguments = [new() { key = "bridge", value = bridge }]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_single_tile_is_requested_with_its_streets_and_a_second_request_must_wait(bool byWorkers)
    {
        using var host = MapGame.Start(tile => tile == "1/1" ? null : MapGame.Packed(tile));
        var requester = SimpleTileDataRequester.Instance;
        requester.threadPerMapping = byWorkers;
        var events = new List<string>();
        requester.TileDataParsed += id => events.Add($"parsed {id}");
        requester.TileDataFetched += (_, column, row) => events.Add($"fetched {column}/{row}");
        requester.TileDataFetchingFailed += (column, row) => events.Add($"failed {column}/{row}");
        requester.RequestTile(11443, 5471);
        // Comes while the first request still holds the requester, so it is dropped: no event for
        // 11444 appears in the list below.
        requester.RequestTile(11444, 5471);
        // Waiting for both events isn't enough: during the cooldown the request for 1/1 would be
        // dropped as well, and its failure would never be heard.
        host.StepUntil(() => events.Count == 2 && !requester.onCooldown);
        requester.RequestTile(1, 1);
        host.StepUntil(() => events.Count == 3);
        Assert.Equal(["fetched 11443/5471", "parsed 11443/5471", "failed 1/1"], events);
        Assert.NotEmpty(TileData.Instance.GetTileData("11443/5471")!.GetFeatures<Line>(Line.RawSlot)!);

        TileData.Instance.ClearTileData();
        // The bytes are handed over directly, without a request, so no "fetched" event is added.
        // The callback is expected after TileDataParsed.
        requester.TranslateTileData(MapGame.Packed("11443/5471"), 11443, 5471, byWorkers, id => events.Add($"built {id}"));
        host.StepUntil(() => events.Count == 5);
        Assert.Equal(["parsed 11443/5471", "built 11443/5471"], events[3..]);
    }

    /// <summary>Whoever waited for the tile wasn't told of the failure if the map data couldn't be written either.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_map_data_of_a_tile_that_cannot_be_built_is_kept_for_a_look(bool canBeWritten)
    {
        var folder = Directory.CreateTempSubdirectory("streethaul-tile").FullName;
        var kept = Path.Combine(folder, "Vaduv", "geoTile.json");
        // A directory with the name of the file stands in the way, so writing the file fails.
        if (!canBeWritten)
            Directory.CreateDirectory(kept);
        // The host is disposed at the end of this block, before the file is read and the folder
        // deleted.
        using (var host = MapGame.Start(MapGame.Packed))
        {
            host.SetService(new PersistentFolder(folder));
            host.ActiveScene!.Create("Dispatcher").Add<MainThreadDispatcher>();
            var routine = new TileRoutine(
                eTileRoutine.StandardVisualization,
                [new LineMapping(Line.RawSlot)],
                new Dictionary<int, IProcessing[]> { [0] = [new BrokenStep()] },
                new Dictionary<int, IProcessing[]>());
            var request = new PlainTileRequest(11443, 5471, routine, new TileConfiguration()) { UsesWorkers = false };
            string? told = null;
            var run = host.StartRoutine(Wait());
            host.StepUntil(() => run.IsDone);
            // The message thrown by BrokenStep has to arrive in both cases, even when the map data
            // couldn't be written.
            Assert.Equal("broken", told);

            IEnumerator Wait()
            {
                yield return request.Run();
                told = request.Failure;
            }
        }
        if (canBeWritten)
            Assert.Contains("\"FeatureCollection\"", File.ReadAllText(kept));
        Directory.Delete(folder, recursive: true);
    }

    sealed class BrokenStep : TileStep
    {
        public override string StepTitle => "";
        public override void ProcessTile(Tile tile, TileConfiguration configuration) => throw new InvalidOperationException("broken");
        public override void FinalizeProcessing(Tile tile) { }
        public override object Clone() => new BrokenStep();
    }
}
