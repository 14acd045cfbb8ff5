using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>People cross a square, sit, stand and talk on it, and walk round the vans that deliver there. Fly through it as through the town.</summary>
public static class SquareScene
{
    static readonly Vector3 place = new(500, 0, 500);

    public static void Fill(Scene scene, ObstacleAvoidanceType avoidance, NpcNavigationType navigation = NpcNavigationType.Temp)
    {
        var people = PeopleValues.People;
        people.obstacleAvoidanceType = avoidance;
        people.pedestrianNavigationType = navigation;
        Fill(scene, people);
    }

    public static void Fill(Scene scene, NpcRigType rig)
    {
        var people = PeopleValues.People;
        people.pedestrianRigType = rig;
        Fill(scene, people);
    }

    static void Fill(Scene scene, PedestrianSettingsConfig people)
    {
        var eye = TownScene.AddCamera(scene);
        eye.Transform.Place(place + new Vector3(40, 17, 4), Rotations.Look(new(0, -0.55f, 1)));
        var town = Build(scene);
        TownNavigation.AddGround(town);
        TownCity.Add(town, eye, settings: people, forEachNode: 1);
        AddVan(scene, new(20, 0, 50), yaw: 45, away: 20);
        AddVan(scene, new(60, 0, 50), yaw: -45, away: 50);
    }

    /// <summary>Streets lead round the square and the houses beside it. Of the two junctions between them the southern one has lights.</summary>
    public static Town Build(Scene scene)
    {
        var town = new Town(scene, place);
        town.Turn(0, 0, yaw: 180);
        town.Turn(0, 70, yaw: -90);
        town.Crossroad(80, 0, yaw: 90, c => c.directionCount = 3);
        town.Crossroad(80, 70, yaw: -90, c =>
        {
            c.directionCount = 3;
            c.Lights.addTrafficLights = c.Lights.addPedestrianLights = false;
        });
        town.Turn(155, 0, yaw: 90);
        town.Turn(155, 70);

        town.Square(new(10, 10), new(70, 60));
        Vector2 middle = new(40, 35);
        town.Footpath(new(10, 12), middle, new(70, 58));
        town.Footpath(new(70, 12), middle, new(10, 58));
        foreach (var x in (ReadOnlySpan<float>)[30, 50]) town.Bench(x, 16);
        foreach (var x in (ReadOnlySpan<float>)[34, 46]) town.Spot(PedestrianNodeType.Idle, x, 46);
        foreach (var x in (ReadOnlySpan<float>)[18, 62])
            town.Spot(PedestrianNodeType.TalkArea, x, 35, node => node.CurrentPedestrianNodeAreaSettings = new() { areaSize = 3, minSpawnCount = 3 });
        town.Finish();
        return town;
    }

    static void AddVan(Scene scene, Vector3 at, float yaw, float away)
    {
        var van = scene.Create("Van");
        van.Transform.Place(place + at, Rotations.Yaw(yaw));
        _ = new ShownCar(van, VanModel.Van, CarKinds.Of(VanModel.Van).PaintFor((int)at.X));
        van.Add<StandsInTheWay>(s => s.box = VanModel.Van.Body.Bounds);
        van.Add<ComesAndGoes>(c => c.leavesAt = away);
    }
}
