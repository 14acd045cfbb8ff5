using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;
using Streethaul.Tests.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class DriveAmongTrafficTest : IDisposable
{
    const float InSight = 60;

    // Metres from the place where cars stop to the posts that show their light.
    const float ToPostBeside = 8;
    const float ToPostAcross = 18;

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-traffic").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory, InlineData(false), InlineData(true)]
    public void The_street_is_busy_when_the_loading_screen_disappears(bool onPreparedRoute)
    {
        using var game = new StartedGame(folder, playsByItself: true);
        MachineSettings.Of(game.Host).PreparesRouteOnce = onPreparedRoute;
        UntilRoadIsSeen(game);
        var truck = game.Host.FindAll<PalloweCarController>().Single().Transform.Position;
        Assert.InRange(DrawnCars(game.Host).Count(car => Vector3.Distance(car.Transform.Position, truck) < 100), 8, 60);
        Assert.Empty(game.Host.LogLines.Errors);
    }

    /// <summary>
    /// A city never has room for as many people as its settings ask for. So some were always missing, and appeared on open pavements ahead.
    /// </summary>
    [Fact]
    public void Nobody_appears_close_to_the_truck()
    {
        using var game = new StartedGame(folder, playsByItself: true);
        UntilRoadIsSeen(game);
        var entities = game.Host.EntityWorld!.Entities;
        ref var settings = ref entities.Singleton<PedestrianSpawnSettingsReference>().Config;
        settings = settings with { MinPedestrianCount = 4000 };
        game.Host.EntityWorld.GetOrCreate<PedestrianEntitySpawnerSystem>().UpdateSpawnConfig();
        var people = entities.Query().All<PedestrianMovementSettings, LocalTransform>();
        var appeared = 0;
        var before = people.ToArray().ToHashSet();
        for (var look = 0; look < 50; look++)
        {
            game.Wait(0.2f);
            var truck = game.Host.FindAll<PalloweCarController>().Single().Transform.Position;
            var now = people.ToArray().ToHashSet();
            appeared += now.Except(before).Count();
            Assert.DoesNotContain(now.Except(before), person =>
                Vector3.Distance(entities.Read<LocalTransform>(person).Position, truck) < 120);
            before = now;
        }
        Assert.NotEqual(0, appeared);
    }

    /// <summary>
    /// Each post shows two lights. Drivers who stop first can't see the one beside them, so they look at the post behind the junction.
    /// </summary>
    [Fact]
    public void Visible_traffic_lights_show_what_approaching_cars_obey()
    {
        using var game = new StartedGame(folder, playsByItself: true);
        UntilRoadIsSeen(game);
        var shown = new HashSet<LightState>();
        for (var second = 0; second < 45; second++)
        {
            game.Wait(1);
            var lanes = LanesWithLights(game.Host.EntityWorld!.Entities);
            var signals =
                game.Host.FindAll<TrafficLightFrame>().Where(signal => signal.CurrentLightState != LightState.Uninitialized).ToList();
            foreach (var signal in signals)
            {
                var seenFrom = lanes.Where(lane => CanSee(lane.End, signal)).MinBy(lane => Distance(lane.End, signal));
                Assert.Equal(seenFrom.Light, signal.CurrentLightState);
                shown.Add(signal.CurrentLightState);
            }
            var truck = game.Host.FindAll<PalloweCarController>().Single().Transform.Position;
            foreach (var (end, _) in lanes.Where(lane => Vector3.Distance(lane.End.Position, truck) < InSight))
            {
                Assert.Contains(signals, signal => CanSee(end, signal) && Distance(end, signal) < ToPostBeside);
                Assert.Contains(signals, signal => CanSee(end, signal) && Distance(end, signal) is > ToPostBeside and < ToPostAcross);
            }
        }
        Assert.True(shown.IsSupersetOf([LightState.Green, LightState.Yellow, LightState.Red]));
    }

    /// <summary>Whether the light is turned to drivers who stop there, and isn't behind them.</summary>
    static bool CanSee(LocalTransform end, TrafficLightFrame signal) =>
        Vector3.Dot(end.Forward, signal.Transform.Forward) < -0.9f
        && Vector3.Dot(signal.Transform.Position - end.Position, end.Forward) > -ToPostBeside;

    static float Distance(LocalTransform end, TrafficLightFrame signal) => Vector3.Distance(end.Position, signal.Transform.Position);

    /// <summary>The ends of all lanes with lights, where cars stop.</summary>
    static List<(LocalTransform End, LightState Light)> LanesWithLights(EntityManager entities) =>
    [
        .. from lane in entities.Query().Present<TrafficNodeComponent>().ToArray()
           let light = entities.Read<TrafficNodeComponent>(lane).LightEntity
           where light != Entity.Null
           select (entities.Read<LocalTransform>(lane), entities.Read<LightHandlerComponent>(light).State),
    ];

    static void UntilRoadIsSeen(StartedGame game) =>
        game.Until(() =>
            game.Host.FindAll<PalloweCarController>().Any() && UILoadingScreen.Instance!.CurrentState == UILoadingScreen.State.FadingOut);

    static IEnumerable<ArcadeVehicleController> DrawnCars(Host host) =>
        host.FindAll<ArcadeVehicleController>().Where(car => car.allWheels[0].WheelTransform.Object.IsActiveInHierarchy);
}
