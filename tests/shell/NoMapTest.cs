using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests.Shell;

public sealed class NoMapTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-nomap").FullName;
    int asked;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory, InlineData(false), InlineData(true)]
    public void A_drive_without_a_map_returns_to_the_garage_with_one_message(bool onPreparedRoute)
    {
        using var game = new StartedGame(folder);
        MachineSettings.Of(game.Host).PreparesRouteOnce = onPreparedRoute;
        foreach (var button in (string[])["Play", "Jobs"])
            game.Press(button);
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        foreach (var button in (string[])["Job", "Drive"])
            game.Press(button);
        game.Host.Web.AnswerLocally(ServerSettings.BuiltIn, _ => new WebAnswer(500, [], []));
        game.Press("Confirm");
        game.Until(() => game.Host.LogLines.Errors.Any());
        game.Press("Jobs");
        game.Wait(2);
        Assert.False(game.Player.missionData.missionUnderway);
        Assert.Equal(["[Simulation] The map of this place could not be loaded."], game.Host.LogLines.Errors);
    }

    /// <summary>
    /// The truck used to stand beyond the city for up to a minute without a word, and the city came back a minute after the service.
    /// </summary>
    [Fact]
    public void A_driver_who_leaves_the_loaded_city_is_told_at_once_and_the_missing_tile_is_asked_for_every_few_seconds()
    {
        using var game = new StartedGame(folder);
        game.BeginTestMission();
        var truck = game.Host.FindAll<PalloweCarController>().Single().Get<Body>()!;
        truck.IsKinematic = true;
        game.Host.Web.AnswerLocally(ServerSettings.BuiltIn, _ =>
        {
            Interlocked.Increment(ref asked);
            return new(503, [], []);
        });
        var inside = truck.Position;
        while (PlayerTileStream.FindContainingTile(inside + 20 * Vector3.UnitX) is not null)
            inside += 20 * Vector3.UnitX;
        truck.Place(inside, truck.Rotation);
        game.Wait(70);
        Assert.NotEqual(0, asked);

        truck.Place(inside + 200 * Vector3.UnitX, truck.Rotation);
        game.Wait(4);
        Assert.True(game.Reads("The map of this place could not be loaded."));
        asked = 0;
        game.Wait(12);
        Assert.NotEqual(0, asked);
    }

    const string Unreachable = "The map service can't be reached.", Useless = "The map service sends nothing that can be used.";

    [Theory]
    [InlineData("map", "silent", Unreachable)]
    [InlineData("map", "404", Useless)]
    [InlineData("directions", "silent", Unreachable)]
    [InlineData("directions", "429", Useless)]
    [InlineData("directions", "<html>", Useless)]
    [InlineData("directions", "[[1e300, 1e300], [71, 51]]", Useless)]
    [InlineData("directions", "[[start], [-160, -60], [170, 70], [end]]", null)]
    [InlineData("directions", "[[start], [71, 51]]", Useless)]
    [InlineData("directions", "[]", Useless)]
    [InlineData("directions", "no way", null)]
    [InlineData("directions", "no service", Useless)]
    [InlineData("directions", "no key", Useless)]
    [InlineData("directions", "only once", Useless)]
    [InlineData("map", "204", Useless)]
    [InlineData("map", "other layers", Useless)]
    public void A_player_without_jobs_is_told_which_service_failed(string service, string answer, string? sentence)
    {
        using var game = new StartedGame(folder);
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        using var end = new ManualResetEventSlim();
        using var server = new SmallWebServer((head, _) =>
        {
            if (answer == "silent")
                end.Wait();
            return Reply(answer, head);
        });
        var settings = ServerSettings.Current;
        var map = settings.MapHost;
        var directions = settings.DirectionsHost;
        settings.UseHttps = false;
        var patience = settings.Patience;
        if (answer == "silent")
            settings.Patience = TimeSpan.FromSeconds(0.5);
        if (service == "map")
            settings.MapHost = server.Address;
        else
            settings.DirectionsHost = server.Address;
        game.Player.Missions.Mission_ForceRefresh();
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        Assert.Equal(0, game.Player.Missions.Mission_CountValid());
        game.Wait(1);
        if (sentence is null)
            Assert.False(game.Reads(Unreachable) || game.Reads(Useless));
        else
            game.Until(() => game.Reads(sentence));
        end.Set();
        if (sentence is null)
            return;

        // The game must ask again when the jobs are opened, not only at their regular refresh after two hours.
        settings.MapHost = map;
        settings.DirectionsHost = directions;
        settings.Patience = patience;
        game.Press("Play");
        game.Press("Jobs");
        game.Until(() => game.Player.Missions.Mission_CountValid() > 0);
    }

    /// <summary>
    /// The stored jobs only fit the built-in map. Without them, a button of the title did nothing, and the jobs' page was empty.
    /// </summary>
    [Fact]
    public void With_a_failing_map_service_of_his_own_the_player_gets_no_test_mission_and_reads_why_there_are_no_jobs()
    {
        using var game = new StartedGame(folder);
        game.Until(() => game.Find("Test mission") is not null);
        game.Host.SetService<IGameResources>(null);
        game.Host.Web.AnswerLocally(ServerSettings.BuiltIn, _ => new(503, [], []));
        game.Player.Missions.Mission_ForceRefresh();
        Game.Instance.uiOperations.RefreshActiveUI();
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        game.Wait(1);
        Assert.Null(game.Find("Test mission"));
        game.Press("Play");
        game.Press("Jobs");
        // The same sentence is also announced, but only for a few seconds.
        game.Wait(20);
        Assert.True(game.Reads(Useless));
    }

    [Fact]
    public void A_service_that_fails_is_asked_at_most_once_a_minute()
    {
        using var game = new StartedGame(folder);
        var asked = 0;
        game.Host.Web.AnswerLocally(ServerSettings.BuiltIn, _ =>
        {
            Interlocked.Increment(ref asked);
            return new(503, [], []);
        });
        int OpenJobs()
        {
            var before = asked;
            game.Press("Jobs");
            game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
            game.Press("Truck");
            return asked - before;
        }
        game.Press("Play");
        game.Player.Missions.Mission_ForceRefresh();
        game.Until(() => !game.Player.playerCacheData.missionValidationRunning);
        Assert.NotEqual(0, OpenJobs());
        Assert.Equal(0, OpenJobs());
        game.Host.Step(60);
        Assert.NotEqual(0, OpenJobs());
    }

    (int Status, string Headers, byte[] Body) Reply(string answer, string head) => answer switch
    {
        "only once" => Reply(Interlocked.Increment(ref asked) == 1 ? "[[start], [end]]" : "429", head),
        "no key" => (400, "", """{ "error": { "message": "The key is missing." } }"""u8.ToArray()),
        "other layers" => (200, "", [0x1A, 12, 0x0A, 5, .. "lines"u8, 0x28, 0x80, 0x20, 0x78, 2]),
        "204" or "404" or "429" => (int.Parse(answer), "", "none"u8.ToArray()),
        "no way" => (404, "", """{ "error": { "message": "No road leads there." } }"""u8.ToArray()),
        "no service" => (404, "", """{ "error": "Not found" }"""u8.ToArray()),
        "<html>" => (200, "", "<html>Welcome</html>"u8.ToArray()),
        _ => (200, "", Encoding.UTF8.GetBytes($$"""{ "features": [{ "geometry": { "coordinates": {{WithPlaces(answer, head)}} } }] }""")),
    };

    /// <summary>Replaces "start" and "end" by the places in the request: ?start=71.4,51.1&amp;end=71.5,51.2</summary>
    static string WithPlaces(string route, string head)
    {
        var places = Regex.Match(head, "start=([^& ]+)&end=([^& ]+)");
        return route.Replace("start", places.Groups[1].Value).Replace("end", places.Groups[2].Value);
    }
}
