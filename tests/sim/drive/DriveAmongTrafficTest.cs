using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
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
