/*
 * Puts the services and the components that link truck, roads and traffic on one object, then lets
 * LateRoadsCity author the settings on another. Settings must be changed between its constructor
 * and Start, which bakes them. The bootstrap that Start returns gets the roads, the truck's
 * transform and the visible radius.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Adds the traffic and the pedestrians of a drive. Its roads are loaded with the map's tiles. Everything else is authored here and baked
/// at once.
/// </summary>
static class DriveCity
{
    public static DriveBootstrap Add(Scene scene, SceneObject truck)
    {
        var services = CityServices.Add(scene);
        services.Object.Add<SignalLights>(s => s.service = services.Lights);
        var roads = services.Object.Add<MapRoads>();
        var cityTraffic = services.Object.Add<CityTraffic>();
        services.Object.Add<TruckOnLanes>(t =>
        {
            t.truck = truck.Get<Body>()!;
            t.traffic = cityTraffic;
            // Evaluated at each call, so a changed route is noticed; without a game or a route it
            // gives an empty array.
            t.route = static () => Game.Instance?.Player.playerCacheData.CurrentRouteWorld ?? [];
        });

        var reach = CityReach.Of(scene.Host);
        var city = new LateRoadsCity(
            services,
            TrafficValues.Features(StreetLife.Of(scene.Host).IsOn),
            reach,
            CityCars.Models(),
            CityCars.Preset());
        var authored = city.Authored;
        // TrafficConfigs has already added these three components with general values, so they are
        // replaced, not added again.
        authored.Get<TrafficNavConfigAuthoring>()!.Config = TrafficValues.NavigationAmongTrucks;
        authored.Get<TrafficObstacleConfigAuthoring>()!.Config = TrafficValues.ObstaclesInCrowdedStreets;
        authored.Get<TrafficBehaviorConfigAuthoring>()!.trafficBehaviorConfig = TrafficValues.DriversInCrowdedStreets;
        // AddPeople is an argument, so it runs before Start bakes, and its crosswalk settings are
        // included.
        return city.Start<DriveBootstrap>(city.AddPeople(PeopleValues.CrosswalksOfDrive), b =>
        {
            b.roads = roads;
            b.truck = truck.Transform;
            b.sight = reach.Visible;
        });
    }
}
