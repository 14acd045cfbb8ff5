/*
 * Checks the table of city cars against what is built from it. The first test bakes a registry of
 * all car models and compares the speed limit of each baked template with its kind. The second
 * creates hulls straight from the scene templates and compares their paint, without any entities.
 */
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
        // Position in both lists pairs a template with its kind, so the baked cars are sorted by
        // model index first. The division by 3.6 turns km/h into m/s.
        var cars = entities.Query()
            .All<TrafficTemplateData>().ToArray()
            .Select(entry => entities.Read<TrafficTemplateData>(entry))
            .OrderBy(car => car.ModelIndex);
        Assert.Equal(
            CarKinds.All.Select(kind => kind.MaxSpeed / 3.6f),
            cars.Select(car => entities.Read<TrafficSettingsComponent>(car.TemplateEntity).MaxSpeed));
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>
    /// The few hulls near the player are those that were created last, and all of them used to be yellow for a whole drive.
    /// </summary>
    [Fact]
    public void The_cars_of_one_kind_near_the_player_have_all_its_colours()
    {
        using var host = new Host { Random = new SeededRandom(1) };
        var scene = host.Load("Street", static _ => { });
        var kind = CarKinds.Of(CarModels.Sedan);
        for (var i = 0; i < 5; i++)
        {
            // A round creates just as many hulls as the kind has colours. The count of distinct
            // paints only matches if no colour is repeated within that round.
            var cars = Array.ConvertAll(kind.Colors, _ => scene.Create(CarHull.Templates[kind.Number]));
            Assert.Equal(kind.Colors.Length, cars.Select(PaintOf).Distinct().Count());
        }

        PropertyBlock PaintOf(SceneObject car) =>
            car.GetInChildren<MeshRenderer>(includeInactive: true).Select(part => part.Properties).First(kind.Colors.Contains)!;
    }
}
