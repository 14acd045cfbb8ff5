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
    readonly DriveReach reach;

    /// <summary>This object and everything below it are baked into entities.</summary>
    public SceneObject Authored { get; }
    public TrafficSettings Traffic { get; }

    public LateRoadsCity(
        CityServices services,
        GeneralSettingDataSimulation settings,
        DriveReach reach,
        VehicleDataCollection models,
        TrafficCarPoolPreset cars)
    {
        this.services = services;
        this.reach = reach;
        Authored = services.Object.Scene.Create("EntitySubScene");
        features = Authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = settings);
        Traffic = DriveCity.AddTraffic(Authored, features, reach);
        hulls = DriveCity.AddCars(Authored, Traffic, models, cars);
        TrafficConfigs.Add(Authored, features, Traffic);
    }

    public PedestrianSpawnerConfigHolder AddPeople(CrosswalkConfig crosswalks)
    {
        Authored.Add<PedestrianCrosswalkConfigAuthoring>(c => c.Config = crosswalks);
        return PeopleOfDrive.Author(Authored, features, reach);
    }

    /// <param name="peopleForEachNode">Number of pedestrians at the start for each pedestrian node.</param>
    public T Start<T>(
        PedestrianSpawnerConfigHolder people,
        Action<T> setUp,
        float peopleForEachNode = PeopleValues.FirstForEachNode,
        bool hasSounds = true)
        where T : SimulationBootstrap, new()
    {
        var sounds = hasSounds ? SoundOfDrive.Author(Authored) : null;
        DriveCity.Bake(Authored);
        var start = DriveCity.AddStart(services, features, Traffic, hulls, setUp);
        PeopleOfDrive.AddTo(start.Object, people, nodes => (int)(peopleForEachNode * nodes));
        if (sounds is not null)
            SoundOfDrive.AddTo(start.Object, sounds);
        return start;
    }
}
