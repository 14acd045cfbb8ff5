using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// People cross a square, sit, stand and talk on it, and avoid the delivery vans. The camera flies as in the town.
/// All scenes <c>square…</c> share it.
/// </summary>
public static class SquareScene
{
    static readonly Vector3 place = new(500, 0, 500);

    /// <summary>Positions of the streets, in metres from the south-western corner.</summary>
    const float Middle = 110, East = 200, North = 100;

    public static void Fill(Scene scene, ObstacleAvoidanceType avoidance, NpcNavigationType navigation = NpcNavigationType.Temp)
    {
        var people = PeopleValues.People;
        people.obstacleAvoidanceType = avoidance;
        people.pedestrianNavigationType = navigation;
        Fill(scene, people);
    }

    public static void Fill(Scene scene, NpcRigType rig, ObstacleAvoidanceType avoidance = ObstacleAvoidanceType.CrowdAvoidance)
    {
        var people = PeopleValues.People;
        people.pedestrianRigType = rig;
        people.obstacleAvoidanceType = avoidance;
        Fill(scene, people);
    }

    static void Fill(Scene scene, PedestrianSettingsConfig people)
    {
        people.alignYAxis = true;
        people.yAxisLerpSpeed = 10; // at a lower speed their feet would sink into the ramps
        var camera = TownScene.AddCamera(scene);
        camera.Transform.Place(place + new Vector3(Middle / 2 + 2, 12, 4), Rotations.Look(new(0, -0.4f, 1)));
        var town = Build(scene);
        TownNavigation.AddGround(town);
        new SquareCity(people).Start(town, camera);
        AddReactingObjects(town);
        AddVan(scene, new(40, 0, 60), yaw: 45, away: 20);
        AddVan(scene, new(71, 0, 58.5f), yaw: -45, away: 50);
        Stroller.Add(scene, place + new Vector3(Middle / 2 - 4, 0, 24), skin: 3);
        var vans = people.obstacleAvoidanceType == ObstacleAvoidanceType.Disabled ? "walk straight on" : "walk round delivery vans";
        TownOrdersScene.AddOrders(scene, "The square", $"People sit, stand and talk, and {vans}");
    }

    /// <summary>
    /// Builds streets round the square and the houses beside it. A bus stops in the west and in the east,
    /// and there are parking places in the north. Pedestrians cross at lights, except in the south-east.
    /// </summary>
    public static Town Build(Scene scene)
    {
        var town = new Town(scene, place);
        town.Turn(0, 0, yaw: 180);
        town.Turn(0, North, yaw: -90);
        town.Crossroad(Middle, 0, yaw: 90, c => c.directionCount = 3);
        town.Crossroad(Middle, North, yaw: -90, c => c.directionCount = 3);
        town.Piece(RoadSegmentType.StraightRoad, (Middle + East) / 2, 0, yaw: 90, creator => creator.SetAllCrosswalkEnabled(true));
        town.Turn(East, 0, yaw: 90);
        town.Turn(East, North);
        town.Parking(Middle / 2, North, yaw: 90, places: 5);
        var west = town.BusStop(0, North / 2, yaw: 0);
        var east = town.BusStop(East, North / 2, yaw: 180);

        AddSquare(town);
        town.Finish();
        town.Transit.BusLine(buses: 2, west.Stop, east.Stop);
        return town;
    }

    static void AddSquare(Town town)
    {
        const float left = 14, right = Middle - 10, bottom = 10, top = North - 14;
        town.Square(new(left, bottom), new(right, top));
        Vector2 middle = new((left + right) / 2, (bottom + top) / 2);
        town.Footpath(new(left, bottom + 2), middle, new(right, top - 2));
        town.Footpath(new(right, bottom + 2), middle, new(left, top - 2));
        Stage.Add(town, from: 40, to: 74, z: 34);
        town.Footpath(middle, new(middle.X, top - 2));
        town.Footpath(new(24, 22), new(36, 23), new(78, 23), new(90, 22));
        foreach (var x in (ReadOnlySpan<float>)[45, 57, 69])
            town.Bench(x, 18);
        foreach (var x in (ReadOnlySpan<float>)[49, 61])
            town.ActivityNode(PedestrianNodeType.Idle, x, 58);
        foreach (var x in (ReadOnlySpan<float>)[28, 86])
            town.ActivityNode(
                PedestrianNodeType.TalkArea,
                x,
                43,
                node => node.CurrentPedestrianNodeAreaSettings = new() { areaSize = 3, minSpawnCount = 3 });
        town.ActivityNode(PedestrianNodeType.Trigger, middle.X - 11, 66);
        town.ActivityNode(PedestrianNodeType.TriggerAndDestroy, middle.X + 9, 78, node =>
        {
            node.PriorityWeight = 0.3f;
            node.CustomAchieveDistance = 0.4f;
            node.HasMovementRandomOffset = false;
        });
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)
        [
            (34, 18), (80, 18), (20, 54), (94, 54), (44, 74), (70, 74), (34, 44), (80, 44)
        ])
            Props.Trees[(int)x % Props.Trees.Length]
                .Place(town.Root.Scene, town.At(x, z), yaw: 10 * x)
                .Transform.SetParent(town.Root.Transform);
    }

    /// <summary>Adds a fountain and an underground entrance that react when a pedestrian reaches their node.</summary>
    static void AddReactingObjects(Town town)
    {
        var nodes = town.Roads.Object.GetInChildren<PedestrianNode>().ToArray();
        var fountain = town.Root.Scene.Create(LooseProps.Water);
        var trigger = nodes.Single(node => node.PedestrianNodeType == PedestrianNodeType.Trigger);
        fountain.Transform.Position = trigger.Transform.Position + Vector3.UnitZ * 2;
        ShownForVisitors.Add(trigger, fountain, 3);
        UndergroundEntrance.Add(town.Root, nodes.Single(node => node.PedestrianNodeType == PedestrianNodeType.TriggerAndDestroy), yaw: -90);
    }

    static void AddVan(Scene scene, Vector3 at, float yaw, float away)
    {
        var van = scene.Create("Van");
        van.Transform.Place(place + at, Rotations.Yaw(yaw));
        _ = new ShownCar(van, VanModel.Van, CarKinds.Of(VanModel.Van).PaintFor((int)at.X));
        van.Add<VehicleObstacle>(s => s.box = VanModel.Van.Body.Bounds);
        van.Add<LeavesAndReturns>(c => c.leavesAt = away);
    }
}
