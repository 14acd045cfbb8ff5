using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>Adds the settings that the systems of traffic need. A system without its settings doesn't run.</summary>
static class TrafficConfigs
{
    public static void Add(SceneObject authored, CitySettingsInitializerBase settings, TrafficSettings traffic)
    {
        authored.Add<CitySpawnConfigAuthoring>();
        authored.Add<RoadStatConfigAuthoring>();
        authored.Add<TrafficRoadConfigAuthoring>();
        authored.Add<TrafficRoadOverlapConfigAuthoring>();
        authored.Add<PathGraphEntityAuthoring>();
        authored.Add<TrafficNavConfigAuthoring>(c => c.Config = TrafficValues.Navigation);
        authored.Add<TrafficChangeLaneConfigAuthoring>(c => c.Config = TrafficValues.LaneChanges);
        authored.Add<TrafficRailConfigAuthoring>();
        authored.Add<TrafficApproachConfigAuthoring>(c => c.Config = TrafficValues.Approach);
        authored.Add<TrafficObstacleConfigAuthoring>(c => c.Config = TrafficValues.Obstacles);
        authored.Add<TrafficNpcObstacleConfigAuthoring>(c => c.Config = TrafficValues.PeopleAsObstacles);
        authored.Add<TrafficCollisionConfigAuthoring>(c => c.Config = TrafficValues.Collisions);
        authored.Add<TrafficBehaviorConfigAuthoring>(c => c.trafficBehaviorConfig = TrafficValues.Drivers);
        authored.Add<TrafficAvoidanceConfigAuthoring>();
        authored.Add<TrafficCustomDestinationConfigAuthoring>();
        authored.Add<TrafficAntistuckConfigAuthoring>(c => c.Config = TrafficValues.Stuck);
        authored.Add<TrafficRuntimeSettingsAuthoring>(c =>
        {
            c.citySettingsInitializer = settings;
            c.trafficSettings = traffic;
        });
        authored.Add<TrafficParkingConfigAuthoring>(c =>
        {
            c.Config = TrafficValues.Parking;
            c.citySettingsInitializer = settings;
        });
        authored.Add<TrafficRaycastConfigAuthoring>(c =>
        {
            c.Config = TrafficValues.Casts;
            c.citySettingsInitializer = settings;
            c.trafficSettings = traffic;

            c.hybridModeFilter = (uint)Layers.Mask(Layers.Traffic, Layers.Vaduv, Layers.Trailer);

            // Without Traffic: if two cars stopped for each other's colliders, neither would ever drive on.
            c.hybridModeLayer = (uint)Layers.Mask(Layers.Vaduv, Layers.Trailer);
            c.raycastNPCFilter = c.raycastNpcLayer = (uint)Layers.Mask(Layers.People, Layers.Ragdolls, Layers.Crowd);
        });
    }

    /// <summary>For cities in which cars park: starting and stopping the engine takes some time, and can be heard.</summary>
    public static void AddEngines(SceneObject authored)
    {
        // When the engine starts, its pitch and volume rise and fall back to idling.
        var revs = new Engine.Curve(new(0, 0), new(1 / 3f, 1), new(1, 0));
        authored.Add<CarIgnitionConfigAuthoring>(c => c.pitchAnimationCurve = c.volumeAnimationCurve = revs);
        authored.Add<CarStoppingEngineConfigAuthoring>();
    }
}
