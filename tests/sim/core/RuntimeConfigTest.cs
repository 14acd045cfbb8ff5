/*
 * Checks that runtime configs survive being baked, recreated and changed while a simulation runs.
 * The first test uses a tiny config of its own and follows a single value from the authoring
 * component through baking into the world. The other two work on whole towns: they update the
 * config components found in the scene, step the host further and then look at the error log.
 * Entities are read through the static default world, so a host must have been created before any
 * of the helpers is called.
 */
using System.Numerics;
using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public class RuntimeConfigTest
{
    /// <summary>
    /// The payload of the test config. Its one number tells which copy of the config the world
    /// holds.
    /// </summary>
    sealed record Density
    {
        public int Cars { get; init; }
    }

    /// <summary>
    /// The component that is looked up in the world. It wraps the payload, so replacing the config
    /// means giving the world another reference.
    /// </summary>
    struct DensityReference
    {
        public Density Config;
    }

    sealed class DensityAuthoring : RuntimeConfigUpdater<DensityReference, Density>
    {
        /// <summary>
        /// Read at the moment a config is created, so a later change shows only after baking or
        /// UpdateConfig has run again.
        /// </summary>
        public int cars = 10;
        public override DensityReference CreateConfig(Density blobRef) => new() { Config = blobRef };
        protected override Density CreateConfigBlob() => new() { Cars = cars };
    }

    /// <summary>The config is baked, reaches the world after its component has started to search for it, and is changed later.</summary>
    [Theory]
    [InlineData(false, 10)]
    [InlineData(true, 30)]
    public void A_city_has_one_config_of_a_kind_and_it_can_be_replaced(bool recreateOnStart, int carsAtStart)
    {
        using var host = new Host();
        DensityAuthoring authoring = null!;
        RuntimeConfigManager manager = null!;
        host.Load("Town", s =>
        {
            authoring = s.Create("density").Add<DensityAuthoring>();
            manager = s.Create("configs").Add<RuntimeConfigManager>();
        });
        manager.RecreateOnStart = recreateOnStart;
        // The list deliberately holds a null entry before the real one. After Initialize exactly
        // one error may have been logged, and the authoring behind the null still has to work for
        // the rest of the test to pass.
        manager.RuntimeConfigUpdaters.AddRange([null, authoring]);
        manager.Initialize();
        Assert.Single(host.LogLines.Errors);

        using var baking = new SceneBaking(typeof(InitializerBase).Assembly);
        baking.Bake(authoring.Object);
        // The baked entity was made with 10 and the component now says 30, so the value read later
        // reveals its source: 10 means the baked config was kept, 30 that it was recreated.
        authoring.cars = 30;
        // Fifty steps of 0.02 make one simulated second in which the baked config has not been
        // copied into the world yet.
        for (var i = 0; i < 50; i++)
            host.Step(0.02f);
        // The baked entities arrive only now. The single step after this gives the manager a frame
        // to find the config and, if asked to, replace it.
        DefaultWorldUtils.EntityManager.CopyFrom(baking.Finish());
        host.Step(0.02f);
        Assert.Equal(carsAtStart, Config().Cars);

        authoring.cars = 50;
        // Two updates in a row, since the second one has to replace the result of the first
        // instead of adding another config beside it.
        authoring.UpdateConfig();
        authoring.UpdateConfig();
        Assert.Equal(50, Config().Cars);

        // Falls back to an empty Density when the lookup fails, so a missing config shows up as 0
        // cars in the assertion.
        static Density Config() => DefaultWorldUtils.TryToGetConfig(out DensityReference found, logException: true) ? found.Config : new();
    }

    /// <summary>Some systems keep a reference to the settings that they have read.</summary>
    [Fact]
    public void A_town_runs_on_after_all_its_settings_were_recreated()
    {
        var town = new TestTownScene { Roads = static authored => _ = new LitCross(authored) };
        town.Start(seed: 1);
        // Has to follow Start, because the added components are wired to objects that exist only
        // once the scene is loaded.
        AddSettings(town.Host);
        // Taken before the recreation, to be compared afterwards, element by element, with a
        // second reading in the same order.
        var settings = Settings();
        // Components that wait for a baked config are told to recreate it through Initialize; the
        // rest are updated directly.
        foreach (var config in town.Host.FindAll<RuntimeEntityConfigBase>().ToArray())
            if (config is RuntimeConfigAwaiter baked)
                baked.Initialize(recreateOnStart: true);
            else
                config.UpdateConfig();

        Assert.Equal(settings, Settings());

        var movers = TestTownScene.Entities.Query().Any<TrafficTag, PedestrianMovementSettings>().All<LocalTransform>();
        // Remembers where each car and pedestrian was. The query itself is asked again after the
        // run, when its count is compared with the size of this snapshot.
        var before = movers.ToArray().ToDictionary(one => one, PositionOf);
        // 3000 frames of 0.02 are one simulated minute.
        for (var frame = 0; frame < 60 * 50; frame++)
            town.Host.Step(0.02f);
        Assert.Equal([], town.Host.LogLines.Errors);
        // Cars and people may come and go, but their number must stay within a tenth: 60 at first
        // allows 54 to 66 at the end.
        Assert.InRange(movers.Count, before.Count * 0.9f, before.Count * 1.1f);
        // Entities removed during the minute are left out. A survivor within half a metre of its
        // old place counts as stuck.
        Assert.All(
            before.Keys.Where(TestTownScene.Entities.Exists),
            one => Assert.True(Vector3.Distance(before[one], PositionOf(one)) > 0.5f));

        // Scenes usually only bake these settings. A scene that wants to recreate them needs these components too.
        static void AddSettings(Host host)
        {
            // Single throws if the scene has none or several, so the new components cannot be tied
            // to the wrong settings.
            var features = host.FindAll<CitySettingsSimulationInitializer>().Single();
            var o = host.ActiveScene!.Create("Settings");
            o.Add<GeneralCoreSettingsRuntimeAuthoring>(c => c.settingsInitializer = features);
            o.Add<GeneralSettingsCommonRuntimeAuthoring>(c => c.settingsInitializer = features);
            o.Add<PedestrianGeneralSettingsRuntimeAuthoring>(c => c.settingsInitializer = features);
            o.Add<PedestrianMiscConversionSettingsAuthoring>(c =>
                c.pedestrianSpawnerConfigHolder = host.FindAll<PedestrianSpawnerConfigHolder>().Single());
        }

        static object[] Settings()
        {
            var entities = TestTownScene.Entities;
            return
            [
                entities.Singleton<GeneralCoreSettingsDataReference>().Config,
                entities.Singleton<CommonGeneralSettingsReference>().Config,
                entities.Singleton<PedestrianGeneralSettingsReference>().Config,
                entities.Singleton<MiscConversionSettingsReference>().Config,
            ];
        }

        static Vector3 PositionOf(Entity one) => TestTownScene.Entities.Read<LocalTransform>(one).Position;
    }

    /// <summary>Settings used to exist twice after a change, and all systems that read them failed from then on.</summary>
    [Theory]
    [InlineData("square")]
    [InlineData("on-foot")]
    [InlineData("sections")]
    public void Every_setting_of_a_scene_can_be_changed_while_its_city_runs(string scene)
    {
        // A fixed seed and repeatable mode keep the number of different looks from varying between
        // runs.
        using var host = new Host { Random = new Random(1), IsRepeatable = true };
        host.Load(scene, StartScenes.All[scene]);
        host.StepFor(4);
        var entities = host.EntityWorld!.Entities;
        var looks = entities.Query().Present<PedestrianCommonSettings>().ToArray()
            .Select(person => entities.Read<PedestrianCommonSettings>(person).SkinIndex);
        // Needs at least six different skins. The lazy query is evaluated here, before the configs
        // are touched.
        Assert.True(looks.Distinct().Count() > 5, "Too many pedestrians look the same.");

        var configs = host.FindAll<RuntimeEntityConfigBase>().ToArray();
        // Guards against a hollow pass: with few or no configs found, the loop below would prove
        // little.
        Assert.True(configs.Length > 35);
        foreach (var config in configs)
            config.UpdateConfig();
        // Errors would come from systems reading the new configs, so they need time to run before
        // the log is checked.
        host.StepFor(2);
        Assert.Equal([], host.LogLines.Errors);
    }
}
