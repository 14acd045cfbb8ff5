using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>The parts of a town's city, handed to scenes that add something of their own to it.</summary>
/// <param name="Authored">Everything below this object is baked into entities.</param>
/// <param name="Services">The services below this object exist before everything else in the city starts.</param>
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
