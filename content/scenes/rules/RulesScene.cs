using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>Shows the rules by which traffic drives, one at each place that has a sign.</summary>
public static class RulesScene
{
    const float West = 50, Middle = 170, East = 290;

    /// <summary>The street with the crossings, and the circuits north and south of it.</summary>
    /// <summary>Metres that oncoming cars drive while somebody passes what stands in his lane.</summary>
    const float LongWay = 85;

    const float Street = 90, Avenue = 150, Lane = -30;

    public static void Fill(Scene scene)
    {
        var eye = TownScene.AddCamera(scene);
        eye.Transform.Place(new(650, 60, 400), Rotations.Look(new(0.1f, -0.5f, 1)));
        TownCity.Add(Build(scene), eye);
    }

    public static Town Build(Scene scene)
    {
        var town = new Town(scene, new(500, 0, 500));
        AddUnlitCrossing(town);
        AddPriorityRoad(town);
        AddSlowVan(town);
        AddBrokenDownCar(town);
        town.Finish(hasHouses: false);
        return town;
    }

    /// <summary>Who comes from the right goes first.</summary>
    static void AddUnlitCrossing(Town town)
    {
        Unlit(town, West);
        StationSign.Place(town, "Give way to the right", West + 20, Street + 14);
    }

    /// <summary>Cars from the north and the south wait for those on the street.</summary>
    static void AddPriorityRoad(Town town)
    {
        var crossing = Unlit(town, Middle);
        foreach (var node in (ReadOnlySpan<TrafficNode>)[crossing.West, crossing.East])
            foreach (var path in node.Lanes.SelectMany(lane => lane.paths)) path.Priority += 2;
        StationSign.Place(town, "Priority road", Middle + 20, Street + 14);
    }

    static TownPiece Unlit(Town town, float x)
    {
        var crossing = town.Crossroad(x, Street, set: c => c.Lights.addTrafficLights = c.Lights.addPedestrianLights = false);
        crossing.Creator.trafficLightCrossroad!.HasLights = false;
        return crossing;
    }

    /// <summary>It has two lanes, so nobody stays behind.</summary>
    static void AddSlowVan(Town town)
    {
        AddCircuit(town, Avenue, Avenue + 50, lanes: 2);
        town.Root.Scene.Create("Slow van", town.Root).Add<SpecialCar>(c =>
        {
            c.Transform.Place(town.At(Middle, Avenue - 2), Rotations.Yaw(90));
            c.Kind = CarKinds.Of(VanModel.Van);
            c.SetUp = (entities, van) => entities.Write<TrafficSettingsComponent>(van).MaxSpeed = 15 / 3.6f;
        });
        StationSign.Place(town, "Pass who is slow", Middle, Avenue + 14);
    }

    static void AddBrokenDownCar(Town town)
    {
        AddCircuit(town, Lane, Lane + 50, lanes: 1);
        BrokenDownCar.Place(town.Root, town.At(Middle, Lane - TownPieces.LaneWidth / 2 - 0.3f), yaw: 90);
        town.TrafficRules = authored =>
        {
            authored.Get<TrafficCollisionConfigAuthoring>()!.Config = new()
            {
                AvoidanceType = AvoidanceType.Advanced,
                OppositeLaneMaxObstacleDistanceSq = LongWay * LongWay,
            };

            // Who comes towards a car in its lane has to see it.
            authored.Get<TrafficRaycastConfigAuthoring>()!.hybridModeLayer |= 1u << Layers.Traffic;
        };
        StationSign.Place(town, "Drive round what stands", Middle, Lane + 14);
    }

    static void AddCircuit(Town town, float south, float north, int lanes)
    {
        Thin(town.Turn(West, south, yaw: 180, SetLanes));
        Thin(town.Turn(East, south, yaw: 90, SetLanes));
        Thin(town.Turn(West, north, yaw: -90, SetLanes));
        Thin(town.Turn(East, north, yaw: 0, SetLanes));

        void SetLanes(RoadSegmentCreator creator) => creator.laneCount = lanes;
        void Thin(TownPiece piece)
        {
            foreach (var node in piece.Creator.createdTrafficNodes) node.ChanceToSpawn = 0.25f;
        }
    }
}
