using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests;

public sealed class CrossingNamesTest : IDisposable
{
    readonly Host host = Hubs.Start();
    readonly RectTransform canvas;
    readonly TruckHUDNotificationsController names;
    readonly Transform truck;

    public CrossingNamesTest()
    {
        VisibleWorld.Of(host).WindowSize = new Vector2(1280, 720);
        canvas = host.Load("Display", _ => { }, additive: true).Create("Canvas").Add<RectTransform>();
        truck = host.Load("Drive", _ => { }, additive: true).Create("Truck").Transform;
        names = truck.Object.Add<TruckHUDNotificationsController>(n =>
        {
            n.truckTransform = truck;
            n.truckCamera = truck.Object.Add<Camera>();
            n.hudCanvasRectTransform = canvas;
            n.hudTextObject = new Template("Name", o => o.Add<RectTransform>().Object.Add<Label>());
        });
        names.Toggle(true);
    }

    public void Dispose() => host.Dispose();

    static RoadName Name(string text, float degrees, float metres = 20) => new(
        new Vector3(MathF.Sin(Rotations.Radians(degrees)), 0, MathF.Cos(Rotations.Radians(degrees))) * metres, Vector3.Zero,
        Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitX, text, Quaternion.Identity, Quaternion.Identity, 1, Vector2.One);

    string[] Shown() => [.. canvas.Object.GetInChildren<Label>().Select(l => l.Text)];

    void Wait()
    {
        for (var i = 0; i < 10; i++)
            host.Step(0.05f);
    }

    [Fact]
    public void Only_near_streets_at_the_edge_of_the_view_are_named_until_the_truck_has_passed()
    {
        names.notifiableRoadNames = [Name("Ahead", 0), Name("Right", 37), Name("Left", -37), Name("Beside", 60), Name("Far", 37, 31)];
        Wait();
        Assert.Equal(["Right", "Left"], Shown());
        Assert.Equal(
            [0.63f, -0.63f],
            names
                .currentHUDNotifications.Where(n => n.isActive)
                .Select(n => MathF.Round(n.notificationRectTransform!.AnchoredPosition.X, 2)));
        truck.Position = new Vector3(0, 0, 25);
        Wait();
        Assert.Empty(Shown());
    }

    [Fact]
    public void The_name_of_the_trucks_own_street_is_not_shown()
    {
        names.hudTextObject = CrossingNames.Name;
        names.notifiableRoadNames = [Name("Own Street", 37), Name("Side Street", -37)];
        names.initialized = false;
        names.Toggle(true);
        Game.Instance.Player.playerCacheData.newStreetName = "Own Street";
        Wait();
        Assert.Equal(["Own Street", "Side Street"], Shown());
        Assert.Equal([0, 1], canvas.Object.GetInChildren<CanvasGroup>().Select(sign => sign.Alpha));
    }

    /// <summary>The next tile may have fewer names, and its street may lie farther away than the last one did.</summary>
    [Fact]
    public void The_trucks_street_is_announced_on_each_tile()
    {
        var cache = Game.Instance.Player.playerCacheData;
        truck.Rotation = Rotations.Yaw(90); // along the streets
        truck.Object.Add<StreetNameAnnouncement>(a => a.truckTransform = truck).Toggle(true);
        string Announced(int column, params RoadName[] streets)
        {
            var tile = TileBuild.CreateTile(column, 5472);
            tile.AddFinalFeatures(RoadName.Slot, [.. streets]);
            cache.currentTileIdentifier = tile.TileID;
            host.StepFor(1.5f, 0.05f);
            return cache.newStreetName;
        }
        Assert.Equal("Main Street", Announced(11442, Name("Main Street", 0, 5)));
        Assert.Equal("Long Street", Announced(11443, Name("Long Street", 0, 20)));
    }

    [Fact]
    public void Street_names_are_removed_after_a_drive()
    {
        names.notifiableRoadNames = [.. Enumerable.Range(0, 7).Select(i => Name($"Street {i}", 37))];
        Wait();
        Assert.Equal(5, Shown().Length);
        truck.Object.Destroy();
        Wait();
        Assert.Empty(canvas.Object.GetInChildren<Label>(true));
    }
}
