using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>All records that traffic wants to find in a scene. Systems whose record is missing don't run.</summary>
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
        authored.Add<TrafficApproachConfigAuthoring>();
        authored.Add<TrafficObstacleConfigAuthoring>(c => c.Config = TrafficValues.Obstacles);
        authored.Add<TrafficNpcObstacleConfigAuthoring>(c => c.Config = TrafficValues.PeopleInTheWay);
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
        authored.Add<TrafficParkingConfigAuthoring>(c => c.citySettingsInitializer = settings);
        authored.Add<TrafficRaycastConfigAuthoring>(c =>
        {
            c.Config = TrafficValues.Casts;
            c.citySettingsInitializer = settings;
            c.trafficSettings = traffic;

            c.hybridModeFilter = (uint)Layers.Mask(Layers.Traffic, Layers.Vaduv, Layers.Trailer);

            // Only the truck and its trailer: nothing parts two cars that stop for each other's bodies.
            c.hybridModeLayer = (uint)Layers.Mask(Layers.Vaduv, Layers.Trailer);
        });
    }

    /// <summary>For cities in which cars park: drivers take their time to start the engine and to stop it, and one hears it.</summary>
    public static void AddEngines(SceneObject authored)
    {
        // The engine revs up and comes back to where it idles.
        var revs = new Engine.Curve(new(0, 0), new(1 / 3f, 1), new(1, 0));
        authored.Add<CarIgnitionConfigAuthoring>(c => c.pitchAnimationCurve = c.volumeAnimationCurve = revs);
        authored.Add<CarStoppingEngineConfigAuthoring>();
    }
}
