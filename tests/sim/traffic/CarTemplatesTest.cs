/*
 * Follows cars from the list of a preset to the templates from which traffic is made. The first
 * test puts the preset, the vehicle models and the pools into a scene, bakes the registry and the
 * holder into entities, adds the settings and only then runs BakeAll, whose results it compares
 * with the list. The second test edits the list alone, by id. Both change or read the same preset
 * field, which is fresh each time because xUnit creates an instance of the class for each test.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class CarTemplatesTest
{
    /// <summary>
    /// Sits on the hull of the tractor and supplies its limits: 36 / 3.6 gives the speed of 10
    /// expected below, and 30 is the steering angle in degrees.
    /// </summary>
    sealed class SlowEngine : SceneComponent, IVehicleSettingsProvider
    {
        public float MaxSpeed => 36;
        public float MaxSteeringAngle => 30;
    }

    /// <summary>
    /// Offers an id that belongs to a known model, but its template lacks the authoring component
    /// that the proper cars have. It must not take the place of the real taxi.
    /// </summary>
    sealed class Cart : SceneComponent, ICarIDProvider
    {
        public string ID => "taxi";
    }

    /// <summary>
    /// Tractor, sedan and taxi are the usable entries. The others are a hull without a car, a null,
    /// the cart and a car whose id no model has. The usable ones stand in the reverse order of
    /// their models, so a mix-up of list and model index would show.
    /// </summary>
    readonly TrafficCarPoolPreset preset = new()
    {
        Name = "Town",
        TemplateDatas =
        [
            new() { EntityTemplate = Car("tractor"), HullTemplate = new Template("tractor hull", static hull => hull.Add<SlowEngine>()) },
            new() { HullTemplate = new Template("unused hull", static _ => { }) },
            null,
            new() { EntityTemplate = new Template("cart", static o => o.Add<Cart>()) },
            new() { EntityTemplate = Car("sedan"), HullTemplate = new Template("sedan hull", static _ => { }) },
            new() { EntityTemplate = Car("unheard-of") },
            new() { EntityTemplate = new Template("taxi", static car =>
            {
                // Gives the taxi the same base as the other cars. The components added after it
                // must reach this template alone.
                Car("taxi").Fill(car);
                car.Add<TrafficCarNavigationOverride>();
                car.Add<TrafficCustomBehaviorAuthoring>(driver => driver.speedingRate = new(1.2f, 1.3f));
                car.Add<TrafficPathfindingAuthoring>();
            }) },
        ],
    };

    static Template Car(string id) => new(id, car => car.Add<TrafficCarHybridSceneEntityAuthoring>(authoring =>
    {
        authoring.customID = true;
        authoring.id = id;
    }));

    /// <summary>
    /// Four of the seven entries in the list are wrong. The other cars must drive, each as its own model. Those with a hull keep within
    /// that hull's limits.
    /// </summary>
    [Fact]
    public void Registered_cars_get_their_model_their_limits_and_their_hull()
    {
        using var host = new Host();
        TrafficCarPoolGlobal pools = null!;
        TrafficEntityPoolBakerRef registry = null!;
        VehicleDataHolder holder = null!;
        host.Load("Town", scene =>
        {
            var models = new VehicleDataCollection();
            foreach (var id in (string[])["withdrawn", "taxi", "sedan", "tractor"])
                models.AddData(id, id);
            // Removed before baking, so the remaining models count from 0: taxi 0, sedan 1,
            // tractor 2.
            models.RemoveData("withdrawn");
            models.GetDataByID("taxi")!.SettingsType = VehicleDataCollection.SettingsType.CustomSound;
            models.SetClone("sedan", "taxi");
            models.SetClone("tractor", "taxi");
            models.SetClone("tractor", "unheard-of"); // an unknown id restores the car's own model
            // The holder comes first because both the registry and the pools take a reference to
            // it.
            holder = scene.Create("Models").Add<VehicleDataHolder>(holder => holder.SetConfig(models));
            registry = scene.Create("EntitySubScene").Add<TrafficEntityPoolBakerRef>(cars =>
            {
                cars.vehicleDataHolder = holder;
                cars.SetPreset(preset, EntityType.HybridEntityScenePhysics);
            });
            pools = scene.Create("Pools").Add<TrafficCarPoolGlobal>(pool =>
            {
                pool.vehicleDataHolder = holder;
                pool.trafficEntityPoolBakerRef = registry;
                pool.trafficSettings = scene.Create("Settings").Add<TrafficSettings>(settings =>
                {
                    settings.trafficCarSpawnerConfig = new TrafficCarSpawnerConfig();
                    settings.trafficCarSettingsConfig = new TrafficCarSettingsConfig { EntityType = EntityType.HybridEntityScenePhysics };
                });
            });
        });

        using var baking = new SceneBaking(typeof(TrafficSpawnerSystem).Assembly);
        baking.Bake(registry.Object);
        baking.Bake(holder.Object);
        var entities = baking.Finish();
        // The configurations have to exist as entities before BakeAll runs on the cars.
        AddSettings(entities);
        TrafficEntityBakingUtils.BakeAll(entities, entities.Query().All<TrafficTag>().WithTemplates());

        // Sorting by local index restores the order of the list: tractor, sedan, taxi. The
        // expected values below are in this order, so cars[2] is the taxi.
        var cars = entities.Query().All<TrafficTemplateData>().ToArray().Select(entry => entities.Read<TrafficTemplateData>(entry))
            .OrderBy(car => entities.Read<CarModelComponent>(car.TemplateEntity).LocalIndex).ToArray();
        Assert.Equal([2, 1, 0], cars.Select(car => car.ModelIndex));
        var usual = Streethaul.Content.TrafficValues.Cars.MaxCarSpeed / 3.6f;
        // Only the tractor has a hull with an engine. The sedan's hull sets no limits and the taxi
        // has no hull, so both get the usual speed.
        Assert.Equal([10, usual, usual], cars.Select(car => entities.Read<TrafficSettingsComponent>(car.TemplateEntity).MaxSpeed));
        Assert.Equal(
            [30, 40, 40],
            cars.Select(car => MathF.Round(Rotations.Degrees(entities.Read<TrafficSettingsComponent>(car.TemplateEntity).MaxSteerAngle))));
        Assert.Equal(
            [cars[2].TemplateEntity],
            entities.Query().Present<TrafficDestinationSharedConfig, PathAgentComponent>().WithTemplates().ToArray());
        Assert.Equal(1.3f, entities.Read<TrafficCustomBehaviorComponent>(cars[2].TemplateEntity).SpeedingRate.Y);
        // As many errors as there are wrong entries in the list.
        Assert.Equal(4, host.LogLines.Errors.Length);
        // In the order of the models: the taxi has its own sound, the sedan shares it as a clone,
        // and the tractor is back at its default.
        Assert.Equal([1, 1, 0], entities.Singleton<CarSharedDataConfigReference>().Config.CarDatas.Select(car => car.SoundConfigIndex));

        host.Step(0.02f);
        // The taxi has no hull, so the pool returns null for it and no name is read.
        Assert.Equal(["tractor hull", "sedan hull", null],
            cars.Select(car => pools.GetCarGo(entities.Read<CarLoadHullTag>(car.TemplateEntity).TrafficEntityType, car.ModelIndex)?.Name));
    }

    [Fact]
    public void A_car_in_the_list_can_be_replaced_by_its_id_and_hulls_without_a_car_are_dropped()
    {
        using var host = new Host();
        host.Load("Garage", static _ => { });
        var other = new CarTemplatePair { EntityTemplate = Car("sedan") };
        // The id is already in the list and may not be replaced, so the old entry stays. The check
        // for its hull at the end proves this, since the new pair has none.
        preset.AddEntry("tractor", new() { EntityTemplate = Car("tractor") }, allowOverride: false);
        preset.AddEntry("sedan", other, allowOverride: true);
        preset.AddEntry("van", new() { EntityTemplate = Car("van") }, allowOverride: false);
        // Drops the null and the hull without a car. The seven entries and the added van thus
        // become six, in unchanged order.
        preset.ClearNulls(showMessage: false);
        Assert.Equal(
            ["tractor", "cart", "sedan", "unheard-of", "taxi", "van"],
            preset.TemplateDatas.Select(pair => pair!.EntityTemplate!.Name));
        Assert.Same(other, preset.GetPairByID("sedan"));
        Assert.NotNull(preset.GetPairByID("tractor")!.HullTemplate);
    }

    static void AddSettings(EntityManager entities)
    {
        // Uses the same entity type as the preset and the settings in the scene.
        var common = TestTrafficValues.UsualCommon with { EntityType = EntityType.HybridEntityScenePhysics };
        Add(new TrafficCommonSettingsConfigBlobReference { Reference = common });
        Add(new TrafficSettingsConfigBlobReference { Reference = TestTrafficValues.UsualDriving });
        Add(new TrafficGeneralSettingsReference { Config = TestTrafficValues.UsualGeneral });
        Add(new Streethaul.Sim.Pedestrians.PedestrianGeneralSettingsReference { Config = new() });
        Add(new TrafficRailConfigReference { Config = new() });
        Add(new TrafficCollisionConfigReference { Config = new() });
        Add(new GeneralCoreSettingsDataReference { Config = new() { WorldSimulationType = WorldSimulationType.HybridScene } });
        Add(new CommonGeneralSettingsReference { Config = new() });

        // Gives each configuration an entity of its own.
        void Add<T>(T config) => entities.Add(entities.Create(), config);
    }
}
