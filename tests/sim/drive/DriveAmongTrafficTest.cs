using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim.Vehicles;
using Streethaul.Tests.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class DriveAmongTrafficTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-traffic").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory, InlineData(false), InlineData(true)]
    public void The_street_is_busy_when_the_loading_screen_lifts(bool onPreparedRoute)
    {
        using var game = new StartedGame(folder, playsByItself: true);
        MachineSettings.Of(game.Host).PreparesRouteOnce = onPreparedRoute;
        game.Until(() => game.Host.FindAll<PalloweCarController>().Any() && UILoadingScreen.Instance!.CurrentState == UILoadingScreen.State.FadingOut);
        var truck = game.Host.FindAll<PalloweCarController>().Single().Transform.Position;
        Assert.InRange(DrawnCars(game.Host).Count(car => Vector3.Distance(car.Transform.Position, truck) < 100), 8, 60);
        Assert.Empty(game.Host.LogLines.Errors);
    }

    static IEnumerable<ArcadeVehicleController> DrawnCars(Host host) =>
        host.FindAll<ArcadeVehicleController>().Where(car => car.allWheels[0].WheelTransform.Object.IsActiveInHierarchy);
}
