/*
 * Checks the client side of routes and map tiles against the built-in service and against a local
 * web server that passes requests to the same service. Each host is connected through
 * Servers.Connect before anything is requested, and is then stepped until the callback or the
 * request has finished. The other tests follow a job's route to the list of tiles it needs, and
 * compare the location names under different map settings.
 */
using Streethaul.App;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Maps;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Streethaul.Tiles;
using Streethaul.Util;
using Streethaul.VectorTiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class RouteClientTest
{
    static readonly Vector2d Start = new(51.172455, 71.422119), End = new(51.144894, 71.466064);

    /// <summary>
    /// The result stays null until the callback has run, so a failed answer can be told from one
    /// that is still awaited.
    /// </summary>
    static (bool Success, Vector2d[] Route) Fetch(Host host, Vector2d from, Vector2d to)
    {
        (bool, Vector2d[])? result = null;
        ServerCalls.FetchRoute(from, to, (success, route) => result = (success, route));
        host.StepUntil(() => result != null);
        return result!.Value;
    }

    [Fact]
    public void The_built_in_service_and_a_real_server_give_the_same_client_the_same_answers()
    {
        var services = new BuiltInServices();
        using var server = new SmallWebServer((head, _) =>
        {
            // The second word of the request line is the path with its query. The host name in
            // front only makes it an absolute address.
            var answer = services.Answer(new Uri("http://any" + head.Split(' ')[1]));
            return (answer.Status, $"Content-Type: {answer.ContentType}\r\n", answer.Body);
        });
        var answers = new List<(Vector2d[] Route, byte[] Tile)>();
        foreach (var settings in new ServerSettings[]
        {
            new(),
            new() { MapHost = server.Address, DirectionsHost = server.Address, UseHttps = false }
        })
        {
            using var host = Hubs.Start();
            Servers.Connect(host, settings);
            var (success, route) = Fetch(host, Start, End);
            Assert.True(success);
            // No route is expected to a point at latitude 0 and longitude 0, so the failure has to
            // reach the callback through either connection.
            Assert.False(Fetch(host, Start, new(0, 0)).Success);
            var tile =
                WebRequest.Get($"{Config.URL_PROTOCOL}{Config.API_DOMAIN_MAPDATA}/services/osm-vector/tiles/14/11440/5470.pbf").Send();
            host.StepUntil(() => tile.IsDone);
            answers.Add((route, tile.Bytes));
        }
        Assert.Equal(answers[0].Route, answers[1].Route);
        Assert.Equal(answers[0].Tile, answers[1].Tile);
        // Here x is the latitude, as in Start. The Route of APICall_GetDirections, checked in the
        // next test, has the longitude in x instead.
        Assert.InRange(answers[0].Route[0].x, 51.17, 51.175);
        Assert.NotEmpty(VectorTile.Read(answers[0].Tile).Layers);
    }

    [Fact]
    public void The_route_of_a_job_is_described_by_its_points_and_its_tiles()
    {
        using var host = Hubs.Start();
        Servers.Connect(host, new());
        // Both points must be set before TestFetchData, since no coordinates are passed to it.
        Game.Instance.Player.playerCacheData.spawnPoint = Start;
        Game.Instance.Player.playerCacheData.pickupPoint = End;
        var scene = host.Scenes[0].Create("Route");
        var directions = scene.Add<APICall_GetDirections>();
        var tiles = scene.Add<TruckRoute>(t => t.directionsRequester = directions);
        tiles.TestFetchData();
        host.StepUntil(() => tiles.tilesRequired.Count > 0);
        Assert.InRange(directions.Route[0].x, 71.42, 71.43);
        // The key is made of zoom, column and row, while the value holds just column and row. Both
        // the start's tile and the end's tile must be listed.
        Assert.Equal((11442, 5472), tiles.tilesRequired["14/11442/5472"]);
        Assert.Equal((11444, 5474), tiles.tilesRequired["14/11444/5474"]);
        Assert.InRange(tiles.tilesRequired.Count, 3, 12);
    }

    [Fact]
    public void Locations_depend_on_the_map_service_that_is_set()
    {
        string Names(ServerSettings settings)
        {
            using var host = new Host();
            Servers.Connect(host, settings);
            return string.Join(", ", host.Service<GameAssets>()!.locationData.Items.Select(l => $"{l.location}: {l.locationName}"));
        }
        // The location before each colon stays the same under either setting, and only the name
        // shown for it changes.
        Assert.Equal("Copenhagen: Astana, Aarhus: Montevideo, Kalisz: Astana South-East", Names(new()));
        Assert.Equal("Copenhagen: Copenhagen, Aarhus: Aarhus, Kalisz: Kalisz", Names(new() { MapHost = "maps.example.org" }));
    }
}
