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
    const float InSight = 60, FromLaneToSignal = 8;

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
                Assert.Equal(lanes.MinBy(lane => Vector3.Distance(lane.End, signal.Transform.Position)).Light, signal.CurrentLightState);
                shown.Add(signal.CurrentLightState);
            }
            var truck = game.Host.FindAll<PalloweCarController>().Single().Transform.Position;
            Assert.All(lanes.Where(lane => Vector3.Distance(lane.End, truck) < InSight),
                lane => Assert.Contains(signals, signal => Vector3.Distance(lane.End, signal.Transform.Position) < FromLaneToSignal));
        }
        Assert.True(shown.IsSupersetOf([LightState.Green, LightState.Yellow, LightState.Red]));
    }

    /// <summary>The ends of all lanes with lights. Each end lies nearer to its own light post than to any other.</summary>
    static List<(Vector3 End, LightState Light)> LanesWithLights(EntityManager entities) =>
    [
        .. from lane in entities.Query().Present<TrafficNodeComponent>().ToArray()
           let light = entities.Read<TrafficNodeComponent>(lane).LightEntity
           where light != Entity.Null
           select (entities.Read<LocalTransform>(lane).Position, entities.Read<LightHandlerComponent>(light).State),
    ];

    static void UntilRoadIsSeen(StartedGame game) =>
        game.Until(() =>
            game.Host.FindAll<PalloweCarController>().Any() && UILoadingScreen.Instance!.CurrentState == UILoadingScreen.State.FadingOut);

    static IEnumerable<ArcadeVehicleController> DrawnCars(Host host) =>
        host.FindAll<ArcadeVehicleController>().Where(car => car.allWheels[0].WheelTransform.Object.IsActiveInHierarchy);
}
