using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Content;

/// <summary>Every scene by the name that players and code ask for.</summary>
public static class Scenes
{
    public const string Title = "title";

    /// <summary>Where the program can start.</summary>
    public static readonly IReadOnlyDictionary<string, Action<Scene>> All = new Dictionary<string, Action<Scene>>(
        CityView.All.Select(view => KeyValuePair.Create(view.Key, (Action<Scene>)(scene => CityScene.Fill(scene, view.Value)))))
    {
        [Title] = ShellScene.Fill,

        // For trying things out without clicking through the game.
        ["garage"] = scene => ShellScene.Fill(scene, o => o.Until = GameOpening.Place.Garage),
        ["road"] = scene => ShellScene.Fill(scene, o => o.Until = GameOpening.Place.Road),
        ["developer"] = DeveloperPanel.Fill,
        ["street"] = StreetScene.Fill,
        ["bend"] = BendScene.Fill,
        ["town"] = TownScene.Fill,
        ["town-entities"] = scene => TownScene.Fill(scene, EntityType.HybridEntitySimplePhysics),

        // One for each way to decide who lives and who is drawn; "town" itself goes by the distance from the eye.
        ["town-by-view"] = scene => TownScene.Fill(scene, CullMethod.CameraView),
        ["town-by-own-distances"] = scene => TownScene.Fill(scene, CullMethod.Custom),
        ["town-by-several-places"] = scene => TownScene.Fill(scene, CullMethod.MultiplayerCalculateDistance),
        ["town-by-several-views"] = scene => TownScene.Fill(scene, CullMethod.MultiplayerCameraView),
        ["town-props"] = TownPropsScene.Fill,
        ["town-orders"] = TownOrdersScene.Fill,
        ["crossroads"] = CrossroadsScene.Fill,
        ["road-files"] = RoadFilesScene.Fill,
        ["road-pieces"] = RoadPiecesScene.Fill,
        ["sections"] = SectionsScene.Fill,

        // The same rules for cars that judge in other ways who is at a crossing, who goes first there, and who is ahead of them.
        ["traffic-rules"] = scene => RulesScene.Fill(scene),
        ["traffic-rules-distance"] = scene => RulesScene.Fill(
            scene,
            crossings: rules => rules with { IntersectCalculation = IntersectCalculationMethod.Distance },
            about: "Cars see who is at a crossing by their distances alone"),
        ["traffic-rules-bounds"] = scene => RulesScene.Fill(
            scene,
            crossings: rules => rules with { IntersectCalculation = IntersectCalculationMethod.Bounds },
            about: "Cars see who is at a crossing by the ground that each covers"),
        ["traffic-rules-nearest-first"] = scene => RulesScene.Fill(scene, crossings: rules => rules with { PriorityToRight = false },
            about: "Whoever is nearer to a crossing goes first, not who comes from the right"),
        ["traffic-rules-graph"] = scene =>
            RulesScene.Fill(scene, DetectObstacleMode.CalculateOnly, about: "Cars see each other only along their lanes"),
        ["traffic-rules-casts"] = scene =>
            RulesScene.Fill(scene, DetectObstacleMode.RaycastOnly, about: "Cars see only what their rays hit"),

        // One for each way in which people get round cars.
        ["square"] = scene => SquareScene.Fill(scene, ObstacleAvoidanceType.CrowdAvoidance),
        ["square-mesh"] = scene => SquareScene.Fill(scene, ObstacleAvoidanceType.SimpleNavMesh),
        ["square-mesh-always"] = scene => SquareScene.Fill(scene, ObstacleAvoidanceType.SimpleNavMesh, NpcNavigationType.Persist),
        ["square-detours"] = scene => SquareScene.Fill(scene, ObstacleAvoidanceType.LocalAvoidance),
        ["square-crowd-mesh"] = scene => SquareScene.Fill(scene, ObstacleAvoidanceType.CrowdAvoidanceNavMesh),
        ["square-straight"] = scene => SquareScene.Fill(scene, ObstacleAvoidanceType.Disabled),

        // And for each way in which they are drawn.
        ["square-objects"] = scene => SquareScene.Fill(scene, NpcRigType.HybridLegacy),
        ["square-objects-near"] = scene => SquareScene.Fill(scene, NpcRigType.HybridAndGPU),
        ["square-objects-on-request"] = scene => SquareScene.Fill(scene, NpcRigType.HybridOnRequestAndGPU),
        ["square-bodies"] = scene => SquareScene.Fill(scene, NpcRigType.HybridShapeGPU),

        ["transit"] = scene => TransitScene.Fill(scene, EntityType.PureEntityCustomPhysics),
        ["transit-bodiless"] = scene => TransitScene.Fill(scene, EntityType.PureEntityNoPhysics),
        ["transit-scene"] = scene => TransitScene.Fill(scene, EntityType.HybridEntityScenePhysics),
        ["shapes"] = ShapesScene.Fill,
        ["people"] = PeopleScene.Fill,
        ["looks"] = StrideScene.ShowLooks,
        ["walk"] = scene => StrideScene.ShowSteps(scene, "Walking"),
        ["run"] = scene => StrideScene.ShowSteps(scene, "Running"),
        ["moves"] = StrideScene.ShowMoves,
        ["vehicles"] = scene => VehiclesScene.Fill(scene, isNight: false),
        ["vehicles-night"] = scene => VehiclesScene.Fill(scene, isNight: true),
        ["cars-scene"] = scene => CarsScene.Fill(scene, EntityType.HybridEntityScenePhysics),
        ["cars-wheels"] = scene => CarsScene.Fill(scene, EntityType.PureEntityCustomPhysics),
        ["cars-wheels-hull"] = scene => CarsScene.Fill(scene, EntityType.HybridEntityCustomPhysics),
        ["cars-simple"] = scene => CarsScene.Fill(scene, EntityType.PureEntitySimplePhysics),
        ["cars-simple-hull"] = scene => CarsScene.Fill(scene, EntityType.HybridEntitySimplePhysics),
        ["cars-bodiless"] = scene => CarsScene.Fill(scene, EntityType.PureEntityNoPhysics),
    };

    public static void Define(Host host)
    {
        foreach (var (name, fill) in All)
            host.DefineScene(name, fill);
        // These need the title's scene, which loads them beside itself.
        host.DefineScene(nameof(GameScene.Garage), GarageScene.Fill);
        host.DefineScene(nameof(GameScene.Vaduv), DriveScene.Fill);
    }
}
