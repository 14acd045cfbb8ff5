using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Marks where people can walk in a town. It is used only by people who plan their routes round cars, and by cars that chase somebody.
/// </summary>
static class TownNavigation
{
    /// <summary>
    /// People cut the corners of their paths by up to 0.3 m. With the usual distance from cars they would touch the car there, stop, and
    /// tread on the spot beside it.
    /// </summary>
    public static readonly TrafficNavMeshLoaderConfig CarsOnMesh = new() { LoadOnlyInView = false, SizeOffset = 0.8f };

    static readonly Template obstacle = new("Obstacle", static o => o.Add<NavigationObstacle>());

    /// <summary>
    /// Cars are obstacles in the navigation mesh only if people plan their routes on it. Otherwise people avoid cars by themselves.
    /// </summary>
    public static void Author(SceneObject authored, PedestrianSpawnerConfigHolder people, TrafficSettings traffic)
    {
        traffic.TrafficSettingsConfig!.HasNavObstacle = people.pedestrianSettingsConfig!.NavMeshNavigationEnabled;
        authored.Add<NavAgentConfigAuthoring>();
        authored.Add<PedestrianObstacleLocalAvoidanceSettingsAuthoring>();
        authored.Add<TrafficNavMeshLoaderConfigAuthoring>(c => c.Config = CarsOnMesh);
        authored.Add<NavmeshObstacleEntityAuthoring>();
    }

    public static void AddTo(SceneObject start) =>
        start.Get<TrafficSimulationInstaller>()!.navMeshObstacleFactory = start.Add<NavMeshObstacleFactory>(f => f.template = obstacle);

    /// <summary>Makes all ground of the town walkable except its houses. Returns the bounds of that ground.</summary>
    /// <param name="margin">Metres beyond the outermost walkways.</param>
    public static Bounds AddGround(Town town, float margin = 10)
    {
        var ground = WalkableTown.Of(town);
        var edge = Bounds.Around([.. town.Roads.Object.GetInChildren<PedestrianNode>().Select(node => node.Transform.Position)]);
        edge.Extents += new Vector3(margin, 0, margin);
        ground.Lay(WalkableOutline.Rectangle(new(edge.Min.X, edge.Min.Z), new(edge.Max.X, edge.Max.Z)));
        foreach (var house in town.Root.GetInChildren<BoxCollider>().Where(box => box.Object.Name == TownHouses.Name))
            ground.CutOut(house);
        return edge;
    }

    /// <summary>
    /// Excludes lamps, trees and benches from the walkable ground. People avoid them without this, but cars that chase somebody don't.
    /// </summary>
    public static void AddProps(Town town)
    {
        var ground = WalkableTown.Of(town);
        foreach (var prop in town.Root.GetInChildren<BoxCollider>().Where(box => box.Object.Layer == Layers.Props))
            ground.CutOut(prop);
    }
}
