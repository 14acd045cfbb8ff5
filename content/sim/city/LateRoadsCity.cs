using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// The traffic and the pedestrians of a city whose roads are added while it runs. Until <see cref="Start"/> is called, a scene can change
/// all settings, and add others to <see cref="Authored"/>.
/// </summary>
sealed class LateRoadsCity
{
    readonly CityServices services;
    readonly CitySettingsSimulationInitializer features;
    readonly TrafficCarPoolGlobal hulls;
    readonly CityReach reach;

    /// <summary>This object and everything below it are baked into entities.</summary>
    public SceneObject Authored { get; }
    public TrafficSettings Traffic { get; }

    public LateRoadsCity(
        CityServices services,
        GeneralSettingDataSimulation settings,
        CityReach reach,
        VehicleDataCollection models,
        TrafficCarPoolPreset cars)
    {
        this.services = services;
        this.reach = reach;
        Authored = services.Object.Scene.Create("EntitySubScene");
        features = Authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = settings);
        Traffic = CityAssembly.AddTraffic(Authored, features, reach);
        hulls = CityAssembly.AddCars(Authored, Traffic, models, cars);
        TrafficConfigs.Add(Authored, features, Traffic);
    }

    public PedestrianSpawnerConfigHolder AddPeople(CrosswalkConfig crosswalks)
    {
        Authored.Add<PedestrianCrosswalkConfigAuthoring>(c => c.Config = crosswalks);
        return CityPeople.Author(Authored, features, reach);
    }

    /// <param name="peopleForEachNode">Number of pedestrians at the start for each pedestrian node.</param>
    public T Start<T>(
        PedestrianSpawnerConfigHolder people,
        Action<T> setUp,
        float peopleForEachNode = PeopleValues.FirstForEachNode,
        bool hasSounds = true)
        where T : SimulationBootstrap, new()
    {
        var sounds = hasSounds ? CitySoundServices.Author(Authored) : null;
        CityAssembly.Bake(Authored);
        var start = CityAssembly.AddStart(services, features, Traffic, hulls, setUp);
        CityPeople.AddTo(start.Object, people, nodes => (int)(peopleForEachNode * nodes));
        if (sounds is not null)
            CitySoundServices.AddTo(start.Object, sounds);
        return start;
    }
}
