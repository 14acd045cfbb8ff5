using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>Shows the rules by which traffic drives, one at each place that has a sign. The roads lie in rows, seen from the south.</summary>
public static class RulesScene
{
    const float West = 50, Middle = 170, East = 290;

    /// <summary>Where each row has its southern road, from the camera on.</summary>
    const float Wreck = -30, Street = 68, Avenues = 115, Ring = 185;

    /// <summary>Metres between the two long roads of a circuit, and from a road to the sign behind it.</summary>
    const float Depth = 42, ToSign = 14;

    /// <summary>Metres from a corner to the ends of its curve. In narrower ones buses would swing out to the lamp posts.</summary>
    const float Corner = 17;

    /// <summary>Metres that oncoming cars drive while somebody passes what stands in his lane.</summary>
    const float LongWay = 85;

    static readonly DriveReach reach = new(Visible: 400, Most: 550, Cars: 80, CarsAtOnce: 4);

    public static void Fill(Scene scene)
    {
        var eye = TownScene.AddCamera(scene);
        eye.Transform.Place(new(670, 55, 385), Rotations.Look(new(0, -0.34f, 1)));
        TownCity.Add(Build(scene, eye.Transform.Position), eye, reach);
        TownOrdersScene.AddCarSelector(scene);
    }

    static Town Build(Scene scene, Vector3 eye)
    {
        var town = new Town(scene, new(500, 0, 500));
        AddBrokenDownCar(town);
        AddStreet(town, Wreck + Depth);
        town.Parking(110, Wreck + Depth, yaw: 270, places: 8).Creator.trafficLightCrossroad!.HasLights = false;
        Unlit(town, West);
        AddPriorityRoad(town);
        var arrow = town.Crossroad(East, Street, yaw: 270, c => c.directionCount = 3);
        AddSlowVan(town);
        LaneEnd.Add(town, 60, Avenues + Depth);
        var buses = AddCircuit(town, 195, 435, Avenues, lanes: 2);
        var stop = town.BusStop(255, Avenues, yaw: 270, lanes: 2);
        stop.TrafficLightCrossroad!.HasLights = false;
        AddCircuit(town, West, East, Ring, lanes: 1);
        town.Bar(town.Piece(RoadSegmentType.StraightRoad, 110, Ring, yaw: 90));
        var pause = town.Piece(RoadSegmentType.StraightRoad, 230, Ring, yaw: 90);
        town.Finish(hasHouses: false);

        ArrowLight.AddForRightTurn(arrow.Creator, arrow.West);
        arrow.South.Weight = 3; // most cars turn
        BusLane.Add(town, buses.West);
        town.BusLine(buses: 2, stop);
        pause.West.TrafficNodeType = TrafficNodeType.Idle;
        AddSigns(new StationSigns(town, eye));
        return town;
    }

    static void AddSigns(StationSigns signs)
    {
        signs.Add("Drive round what stands", Middle, Wreck + ToSign);
        signs.Add("Park and drive on", 110, Wreck + Depth + 17);
        signs.Add("Give way to the right", West + 22, Street + ToSign);
        signs.Add("Click a car, then a road", West + 82, Street + ToSign);
        signs.Add("Priority road", Middle + 22, Street + ToSign);
        signs.Add("Turn right at the arrow", East + 14, Street + ToSign);
        signs.Add("Pass who is slow", 25, Avenues + ToSign);
        signs.Add("Merge in time", 64, Avenues + Depth + ToSign);
        signs.Add("Bus lane", 325, Avenues + ToSign);
        signs.Add("Bus stop", 250, Avenues + 19);
        signs.Add("Wait for the barrier", 124, Ring + ToSign);
        signs.Add("Pause for a moment", 230, Ring + ToSign);
    }

    /// <summary>Cars from the north and the south wait for those on the street.</summary>
    static void AddPriorityRoad(Town town)
    {
        var crossing = Unlit(town, Middle);
        crossing.North.Weight = crossing.South.Weight = 2; // so that there is always somebody who has to wait
        foreach (var node in (ReadOnlySpan<TrafficNode>)[crossing.West, crossing.East])
            foreach (var path in node.Lanes.SelectMany(lane => lane.paths)) path.Priority += 2;
    }

    /// <summary>Who comes from the right goes first.</summary>
    static TownPiece Unlit(Town town, float x)
    {
        var crossing = town.Crossroad(x, Street, set: c => c.Lights.addTrafficLights = c.Lights.addPedestrianLights = false);
        crossing.Creator.trafficLightCrossroad!.HasLights = false;
        return crossing;
    }

    /// <summary>It has two lanes, so nobody stays behind.</summary>
    static void AddSlowVan(Town town)
    {
        AddCircuit(town, -95, 145, Avenues, lanes: 2);
        town.Root.Scene.Create("Slow van", town.Root).Add<SpecialCar>(c =>
        {
            c.Transform.Place(town.At(25, Avenues - 2), Rotations.Yaw(90));
            c.Kind = CarKinds.Of(VanModel.Van);
            c.SetUp = (entities, van) => entities.Write<TrafficSettingsComponent>(van).MaxSpeed = 15 / 3.6f;
        });
    }

    static void AddBrokenDownCar(Town town)
    {
        AddStreet(town, Wreck);
        BrokenDownCar.Place(town.Root, town.At(Middle, Wreck - TownPieces.LaneWidth / 2 - 0.3f), yaw: 90);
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
    }

    /// <summary>Cars turn round at both ends, so that all of them come by again and again.</summary>
    static void AddStreet(Town town, float z)
    {
        town.DeadEnd(West, z, yaw: 270, lanes: 1);
        town.Piece(RoadSegmentType.StraightRoad, East - 30, z, yaw: 90);
        town.DeadEnd(East, z, yaw: 90, lanes: 1);
    }

    /// <summary>Returns its south-east corner.</summary>
    static TownPiece AddCircuit(Town town, float west, float east, float south, int lanes)
    {
        var corner = Turn(east, south, yaw: 90);
        Turn(west, south, yaw: 180);
        Turn(west, south + Depth, yaw: -90);
        Turn(east, south + Depth, yaw: 0);
        return corner;

        TownPiece Turn(float x, float z, float yaw)
        {
            var piece = town.Turn(x, z, yaw, creator => (creator.laneCount, creator.crossroadWidth) = (lanes, Corner));
            Thin(piece);
            return piece;
        }
    }

    /// <summary>Few cars appear on the roads from here.</summary>
    static void Thin(TownPiece piece)
    {
        foreach (var node in piece.Creator.createdTrafficNodes) node.ChanceToSpawn = 0.15f;
    }
}
