using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>What a town's city is put together from, for scenes that add to it.</summary>
/// <param name="Authored">Is baked into entities.</param>
/// <param name="Services">Stays, and wakes before everything else.</param>
sealed record CityParts(
    Town Town,
    SceneObject Authored,
    SceneObject Services,
    CitySettingsInitializerBase Settings,
    TrafficSettings Traffic,
    VehicleDataHolder Models,
    TrafficCarPoolGlobal Hulls,
    PedestrianSpawnerConfigHolder People,
    SoundLevelConfigHolder Sounds);
