using System.Collections;
using System.Numerics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Streethaul.Tiles;
using Streethaul.Util;
using Streethaul.VectorTiles;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests;

#pragma warning disable CS0612 // one of the tested classes is obsolete, but scenes still use it

public sealed class RouteHelpersTest : IDisposable
{
    readonly Host host = Hubs.Start();

    public void Dispose() => host.Dispose();

    Scene Scene => host.ActiveScene!;

    static PlayerCacheData Cache => Game.Instance.Player.playerCacheData;

    [Fact]
    public void A_truck_is_moved_along_its_route_and_then_returned_to_the_physics()
    {
        TileData.Instance.ClearTileData();
        var start = TileBuild.CreateTile(11443, 5471);
        Cache.route_spawnToPickup = [.. new[] { 0.0002, 0.0006, 0.0010, 0.0014 }.Select(north => new Vector2d(51.17 + north, 71.43))];
        var truck = Scene.Create(PlayerTruck.Template);
        var ride = Scene.Create("Ride").Add<PlayerRouteIntegration>(r => r.playerTransform = truck.Transform);
        ride.Toggle(true);
        Assert.Equal(4, ride.route.Length);
        Assert.NotEqual(start.tileCenter, ride.route[0]);
        ride.IntegrateRouteMove();
        host.Step(0.02f);
        Assert.Equal((true, false), (truck.Get<Body>()!.IsKinematic, truck.Get<PalloweCarController>()!.Enabled));
        for (var i = 0; i < 50; i++)
            host.Step(0.02f);
        Assert.InRange(Vector3.Distance(truck.Transform.Position, ride.route[0]), 20, 30);
        ride.ToggleDirection();
        for (var i = 0; i < 200; i++)
            host.Step(0.02f);
        Assert.Equal(ride.route[0], truck.Transform.Position);
        ride.ToggleDirection();
        ride.StopIntegrationTest();
        Assert.Equal((false, true), (truck.Get<Body>()!.IsKinematic, truck.Get<PalloweCarController>()!.Enabled));
        ride.IntegrateRouteMove();
        for (var i = 0; i < 300 && !ride.reached; i++)
            host.Step(0.02f);
        Assert.True(Vector3.Distance(truck.Transform.Position, ride.route[2]) < 1, "The truck stops at the last point but one.");
        Assert.Equal((false, true), (truck.Get<Body>()!.IsKinematic, truck.Get<PalloweCarController>()!.Enabled));
    }

    [Fact]
    public void A_route_waits_for_the_world_origin_and_lists_its_tiles()
    {
        Servers.Connect(host, new());
        Cache.spawnPoint = new(51.172455, 71.422119);
        Cache.pickupPoint = new(51.144894, 71.466064);
        var directions = Scene.Create("Directions").Add<APICall_GetDirections>();
        directions.RouteReceived += (_, _) => TileData.Instance.ClearTileData(); // jobs on offer load tiles too
        Vector3[] heard = [];
        GetRouteData.onRouteTranslated += points => heard = points;
        var data = Scene.Create("Data").Add<GetRouteData>(d => d.directionsCall = directions);
        var stats = Scene.Create("Stats").Add<RouteStats>(s =>
        {
            s.fetchRoute = directions;
            s.tileDataRequester = TileDataRequester.Instance;
        });
        host.StepUntil(() => stats.requiredTiles.Count > 0);
        Assert.InRange(stats.requiredTiles.Count, 3, 12);
        Assert.False(data.RouteReceived);
        TileData.SetReferencePoint(data.routePointsRaw[0], "11442/5472");
        host.Step(0.02f);
        Assert.Equal(Vector3.Zero, data.routePointsTranslated[0]);
        Assert.InRange(data.routePointsTranslated[^1].Length(), 4000, 9000);
        Assert.Equal(data.routePointsTranslated, heard);

        const string folder = "Assets";
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
        stats.requiredTiles.RemoveRange(1, stats.requiredTiles.Count - 1);
        stats.RunTest();
        host.StepUntil(() => Directory.Exists(folder));
        var streets = Directory.GetFiles(folder, "*LineMappingrouteStats.csv", SearchOption.AllDirectories).Single();
        Assert.Matches("\"class\":\"service\",[1-9]", File.ReadAllText(streets));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_scene_can_start_with_its_own_route_and_tile()
    {
        Servers.Connect(host, new());
        Cache.spawnPoint = new(51.172455, 71.422119);
        Cache.pickupPoint = new(51.144894, 71.466064);
        var done = new List<string>();
        var gate = new TaskCompletionSource();
        var directions = Scene.Create("Directions").Add<APICall_GetDirections>();
        Scene.Create("Route").Add<RequestRoute>(r => r.routeFetcher = directions).Run(() => done.Add("route"));
        host.StepUntil(() => done.Count == 1);
        Assert.NotEmpty(directions.Route);
        // Jobs on offer load tiles too, and a requester takes only one request at a time.
        host.StepUntil(() => !Cache.missionValidationRunning && !TileDataRequester.Instance.onCooldown);
        TileData.Instance.ClearTileData();
        var tile = Scene.Create("Tile").Add<RequestManualTile>();
        tile.Run(() => done.Add("tile"));
        host.StepUntil(() => done.Count == 2);
        Assert.True(TileData.Instance.IsTileReady("11442/5472"));
        tile.StartRoutine(Wait());
        host.Step(0.02f);
        Assert.Equal(2, done.Count);
        gate.SetResult();
        host.Step(0.02f);
        Assert.Equal(["route", "tile", "task"], done);

        IEnumerator Wait()
        {
            yield return new WaitForTask(gate.Task);
            done.Add("task");
        }
    }

    [Theory]
    [InlineData(true, "The way to the pickup point could not be found.")]
    [InlineData(false, "The map of this place could not be loaded.")]
    public void A_scene_that_gets_no_route_or_no_tile_returns_with_the_reason(bool wantsRoute, string reason)
    {
        host.StepUntil(() => !Cache.missionValidationRunning);
        TileData.Instance.ClearTileData();
        host.Web.AnswerLocally(ServerSettings.BuiltIn, static _ => new(500, [], []));
        var directions = Scene.Create("Directions").Add<APICall_GetDirections>();
        PreSimulationBehavior step = wantsRoute
            ? Scene.Create("Route").Add<RequestRoute>(r => r.routeFetcher = directions)
            : Scene.Create("Tile").Add<RequestManualTile>();
        step.Run(static () => Assert.Fail("The start continues without its data."));
        host.StepUntil(() => host.LogLines.Errors.Contains($"[Simulation] {reason}"));
    }

    [Fact]
    public void Tiles_that_are_already_built_are_shown_to_a_new_drive()
    {
        host.StepUntil(() => !Cache.missionValidationRunning);
        TileData.Instance.ClearTileData();
        Game.Instance.Player.missionData.activeMissionIndex = 0;
        Cache.spawnPoint = new(51.172455, 71.422119);
        var around = WebMercator.TilesAround(Cache.spawnPoint.x, Cache.spawnPoint.y, 400);
        Tile[] tiles = [.. around.Select(static tile => TileBuild.CreateTile(tile.Column, tile.Row))];
        foreach (var tile in tiles)
        {
            tile.MarkFurnished();
            TileData.Instance.SetTileReady(tile.TileID);
        }
        var city = Scene.Create("City").Add<NotedCity>();
        var isOver = false;
        Scene.Create("Start").Add<RequestStartingTile>().Run(() => isOver = true);
        host.StepUntil(() => isOver);
        Assert.Equal(tiles.SelectMany(tile => (string[])[tile.TileID, tile.TileID + " furnished"]).Order(), city.Shown.Order());
    }

    sealed class NotedCity : VisualizationManager
    {
        public readonly List<string> Shown = [];

        public override void Visualize(string[] tileIDs, eTileRoutine routine, Action? onComplete) => Shown.AddRange(tileIDs);

        public override void PostVisualize(string[] tileIDs, eTileRoutine routine) =>
            Shown.AddRange(tileIDs.Select(id => id + " furnished"));

        protected internal override void ClearTileVisualization(string[] tileIDs) { }
        public override IEnumerator WaitUntilInitialActorSpawningIsComplete(Action completeCallback) => throw new NotSupportedException();
    }

    [Fact]
    public void A_plan_requests_the_tiles_east_and_north_of_its_corner()
    {
        var asked = new List<string>();
        host.Web.AnswerLocally(ServerSettings.BuiltIn, question =>
        {
            lock (asked)
                asked.Add(question.Address.AbsolutePath[^14..^4]);
            return new(200, [], []);
        });
        var requester = ConcurrentTileDataRequester.Instance;
        requester.requesterInstances = [requester.Object.Add<TileDataRequesterInstance>()];
        var started = 0;
        var plan = Scene.Create("Plan").Add<PlanningSimulation>(p =>
        {
            p.mapWidth = 2;
            p.mapHeight = 2;
            p.startLatitude = 51.172455f;
            p.startLongitude = 71.422119f;
        });
        var town = Scene.Create("Town", plan.Object);
        town.SetActive(false);
        plan.onSimulationStart += () => started++;
        host.Step(0.02f);
        Assert.DoesNotContain("11443/5471", asked);
        plan.StartWorldSimulation();
        host.StepUntil(() => started == 4);
        Assert.Subset(asked.ToHashSet(), new HashSet<string> { "11442/5471", "11442/5472", "11443/5471", "11443/5472" });
        Assert.True(town.IsActive);
    }

    sealed class Phone : IDeviceLocation
    {
        public Action? Granted;
        public bool IsAllowed { get; set; }
        public DeviceLocationStatus Status { get; set; } = DeviceLocationStatus.Initializing;
        public DevicePlace Last => new(55.5f, 12.25f, 3, 10, 0);
        public void AskForPermission(Action granted) => Granted = granted;
        public void Start(float accuracy, float distance) { }
        public void Stop() => Status = DeviceLocationStatus.Stopped;
    }

    [Fact]
    public void A_position_is_read_from_the_device_or_from_a_shared_link()
    {
        var phone = new Phone();
        var field = Scene.Create("Field").Add<RectTransform>().Object.Add<Label>();
        var location = Scene.Create("LocationManager").Add<LocationManager>(l => l.coordinatesInputField = field);
        location.RequestLocationPermission();
        var told = host.LogLines.Of(LogLevel.Info).Single(line => line.Contains("ocation"));
        Assert.EndsWith("does not have permission to access location", told);
        host.SetService<IDeviceLocation>(phone);
        location.RequestLocationPermission();
        phone.IsAllowed = true;
        phone.Granted!();
        for (var i = 0; i < 30; i++)
            host.Step(0.1f);
        Assert.Equal("", field.Text);
        phone.Status = DeviceLocationStatus.Running;
        for (var i = 0; i < 12; i++)
            host.Step(0.1f);
        Assert.Equal(("55.5,12.25", DeviceLocationStatus.Stopped), (field.Text, phone.Status));
        host.Web.AnswerLocally("maps.example", _ => new(404, [], []));
        location.OnLocationShare(" https://maps.example/@-33.8688,151.2093,15z ");
        host.StepUntil(() => field.Text == "-33.8688,151.2093");

        host.Web.AnswerLocally("short.example", static question => question.Method == "GET"
            ? new(302, [new("Location", "https://maps.example/@48.2082,16.3738,15z")], [])
            : new(405, [], []));
        location.OnLocationShare("https://short.example/x7");
        host.StepUntil(() => field.Text == "48.2082,16.3738");
    }

    [Fact]
    public void The_camera_does_not_look_from_below_at_a_falling_truck()
    {
        var rigs = Enumerable.Range(0, 4).Select(i => Scene.Create("Rig").Add<CameraRig>()).ToArray();
        var cameras = Scene.Create("Cameras").Add<TruckCameraFunctions>(c => c.cameras = rigs);
        Scene.Create("Player").Add<PlayerController>(p => p._playerBehaviors = [cameras]).Initialize([ePlayerBehaviors.CameraFunctions]);
        Game.Instance.truckGameplayOperations.Initialize();
        Assert.Same(rigs[0], Assert.Single(rigs, rig => rig.Enabled));
        var zone = Scene.Create("Zone");
        zone.Add<BoxCollider>(c =>
        {
            c.IsTrigger = true;
            c.Size = new(10);
        });
        zone.Add<TruckCameraKillZone>();
        var truck = Scene.Create("Truck");
        truck.Layer = Layers.Vaduv;
        truck.Add<BoxCollider>();
        truck.Add<Body>();
        truck.Transform.Position = new(0, 10, 0);
        host.Step(0.1f);
        Assert.True(rigs[0].Enabled);
        for (var i = 0; i < 15; i++)
            host.Step(0.1f);
        Assert.DoesNotContain(rigs, rig => rig.Enabled);
    }
}
