using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class CityCarsTest
{
    [Fact]
    public void Every_kind_of_car_can_be_spawned_and_driven_within_the_limits_of_its_hull()
    {
        using var host = new Host();
        TrafficEntityPoolBakerRef registry = null!;
        host.Load("Town", scene =>
        {
            var holder = scene.Create("Models").Add<VehicleDataHolder>(models => models.SetConfig(CityCars.Models()));
            registry = scene.Create("EntitySubScene").Add<TrafficEntityPoolBakerRef>(cars =>
            {
                cars.vehicleDataHolder = holder;
                cars.SetPreset(CityCars.Preset(), EntityType.HybridEntityScenePhysics);
            });
        });
        using var baking = new SceneBaking(typeof(TrafficSpawnerSystem).Assembly);
        baking.Bake(registry.Object);
        var entities = baking.Finish();
        var cars = entities.Query()
            .All<TrafficTemplateData>().ToArray()
            .Select(entry => entities.Read<TrafficTemplateData>(entry))
            .OrderBy(car => car.ModelIndex);
        Assert.Equal(
            CarKinds.All.Select(kind => kind.MaxSpeed / 3.6f),
            cars.Select(car => entities.Read<TrafficSettingsComponent>(car.TemplateEntity).MaxSpeed));
        Assert.Empty(host.LogLines.Errors);
    }
}
