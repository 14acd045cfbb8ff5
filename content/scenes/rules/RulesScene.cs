using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Shows the rules by which traffic drives, one at each place that has a sign. The roads lie in rows, seen from the south.
/// </summary>
public static class RulesScene
{
    const float West = 50, Middle = 170, East = 290;

    /// <summary>Where each row has its southern road, from the camera on.</summary>
    const float WideWreck = -72, Wreck = -30, Street = 68, Avenues = 115, Ring = 185;

    /// <summary>Metres between the two long roads of a circuit, and from a road to the sign behind it.</summary>
    const float Depth = 42, ToSign = 14;

    /// <summary>The chance that a car appears at a corner of a circuit, instead of elsewhere.</summary>
    const float FewCars = 0.15f;

    /// <summary>Metres from a corner to the ends of its curve. In narrower ones buses would swing out to the lamp posts.</summary>
    const float Corner = 17;

    /// <summary>
    /// Metres that oncoming cars drive, at so many km/h, while somebody passes what stands in his lane. They don't see him there.
    /// </summary>
    const float LongWay = 85, SlowStreet = 30;

    /// <summary>Metres of a road in one piece. Only on such a road cars know the oncoming lane, and wait until nobody comes.</summary>
    const float LongRoad = 120;

    static readonly DriveReach reach = new(Visible: 400, Most: 550, Cars: 100, CarsAtOnce: 4);

    /// <param name="sight">How cars see each other. Those that don't cast would never see what has broken down, so nothing has.</param>
    /// <param name="crossings">Changes how they judge who goes first.</param>
    /// <param name="about">What is special about their judgement, for visitors.</param>
    public static void Fill(
        Scene scene,
        DetectObstacleMode sight = DetectObstacleMode.Hybrid,
        Func<TrafficObstacleConfig, TrafficObstacleConfig>? crossings = null,
        string about = "Each sign names what can be seen in front of it")
    {
        var eye = TownScene.AddCamera(scene);
        eye.Transform.Place(new(670, 60, 365), Rotations.Look(new(0, -0.36f, 1)));
        var hasWrecks = sight != DetectObstacleMode.CalculateOnly;
        var town = Build(scene, hasWrecks);
        var signs = new StationSigns(town, eye.Transform.Position);
        AddSigns(signs, hasWrecks);
        TownGuide.Add(scene, "Traffic rules", about, TownOrdersScene.Clicks, TownOrdersScene.Presses, signs.Sights);
        town.TrafficRules = authored => SetRules(authored, sight, crossings);
        new RulesCity { Reach = reach }.Start(town, eye);
        TownOrdersScene.AddCarSelector(scene);
    }

    static void SetRules(SceneObject authored, DetectObstacleMode sight, Func<TrafficObstacleConfig, TrafficObstacleConfig>? crossings)
    {
        authored.Get<TrafficSettings>()!.trafficCarSettingsConfig!.DetectObstacleMode = sight;
        if (crossings is not null)
            authored.Get<TrafficObstacleConfigAuthoring>()!.Config = crossings(TrafficValues.Obstacles);
        authored.Get<TrafficCollisionConfigAuthoring>()!.Config = new()
        {
            AvoidanceType = AvoidanceType.Advanced,
            OppositeLaneMaxObstacleDistanceSq = LongWay * LongWay,
        };

        // Cars change lanes for the fun of it, so that somebody is always on the one that
        // ends. With nothing to pass on the wide street they take any gap.
        authored.Get<TrafficChangeLaneConfigAuthoring>()!.Config = sight != DetectObstacleMode.CalculateOnly
            ? TrafficValues.LaneChanges with { RandomChangeLaneChance = 1, RandomChangeLaneFrequency = 6 }
            : new()
            {
                RandomChangeLaneChance = 1,
                RandomChangeLaneFrequency = 1,
                BlockDurationAfterChangeLane = 1,
                MinTargetLaneCarDistance = 3,
                MaxTargetLaneCarDistance = 4,
                MinSafetyDistanceSq = 1,
            };

        if (sight == DetectObstacleMode.RaycastOnly)
            LetCastsGuide(authored);
    }

    /// <summary>Cars stop for whomever they see, so two may wait for each other anywhere. One of them has to back up then.</summary>
    static void LetCastsGuide(SceneObject authored)
    {
        var casts = authored.Get<TrafficRaycastConfigAuthoring>()!;
        casts.raycastOnlyLayer = casts.hybridModeLayer | 1u << Layers.Traffic;
        var collisions = authored.Get<TrafficCollisionConfigAuthoring>()!;
        collisions.Config = collisions.Config with { GetRoundDrivers = false };
        authored.Get<TrafficAvoidanceConfigAuthoring>()!.Config = new() { CountSeenObstacles = true };

        // Drivers with a temper of their own never back up while they see somebody ahead.
        authored.Get<TrafficBehaviorConfigAuthoring>()!.trafficBehaviorConfig = new();
    }

    static Town Build(Scene scene, bool hasWrecks)
    {
        var town = new Town(scene, new(500, 0, 500));
        AddStreet(town, Wreck, lanes: 1, SlowStreet, isLongRoad: hasWrecks);
        AddStreet(town, WideWreck, lanes: 3);
        if (hasWrecks)
        {
            AddBrokenDownCars(town);
            AddPasserBy(town, West + 25, Wreck);
            AddPasserBy(town, East - 45, Wreck);
            for (var i = 0; i < 4; i++)
                AddPasserBy(town, West + 30 + 12 * i, Street);
        }
        AddStreet(town, Wreck + Depth, lanes: 1);
        town.Parking(110, Wreck + Depth, yaw: 270, places: 8);
        Unlit(town, West);
        AddPriorityRoad(town);
        var arrow = town.Crossroad(East, Street, yaw: 270, c => c.directionCount = 3);
        AddSlowVan(town);
        LaneEnd.Add(town, 60, Avenues + Depth);
        var buses = AddCircuit(town, 195, 435, Avenues, lanes: 2);
        var stop = town.BusStop(255, Avenues, yaw: 270, lanes: 2);
        for (var i = 0; i < 3; i++)
            AddPasserBy(town, 250 + 25 * i, Avenues + Depth); // they come round, and keep off the bus lane
        AddCircuit(town, West, East, Ring, lanes: 1);
        town.Bar(town.Piece(RoadSegmentType.StraightRoad, 110, Ring, yaw: 90));
        var pause = town.Piece(RoadSegmentType.StraightRoad, 230, Ring, yaw: 90);
        town.Finish(hasHouses: false);

        ArrowLight.AddForRightTurn(arrow.Creator, arrow.West);
        arrow.South.Weight = 3; // most cars turn
        BusLane.Add(town, buses.West);
        town.Transit.BusLine(buses: 2, stop);
        pause.West.TrafficNodeType = TrafficNodeType.Idle;
        AddEarlyStopper(town);
        return town;
    }

    static void AddSigns(StationSigns signs, bool hasWrecks)
    {
        if (hasWrecks)
        {
            signs.Add("Drive round what stands", Middle, Wreck + ToSign);
            signs.Add("On the free side", Middle, WideWreck + ToSign);
        }
        else
            signs.Add("Change lanes together", Middle, WideWreck + ToSign);
        signs.Add("Park and drive on", 110, Wreck + Depth + 17);
        signs.Add("Give way to the right", West + 22, Street + ToSign, West);
        signs.Add("Click a car, then a road", West + 82, Street + ToSign);
        signs.Add("Priority road", Middle + 22, Street + ToSign, Middle);
        signs.Add("Turn right at the arrow", East + 14, Street + ToSign, East);
        signs.Add("The lorry stops early", East - 45, Street + ToSign);
        signs.Add("Pass who is slow", 25, Avenues + ToSign);
        signs.Add("Merge in time", 64, Avenues + Depth + ToSign);
        signs.Add("Bus lane", 325, Avenues + ToSign);
        signs.Add("Bus stop", 250, Avenues + 19);
        signs.Add("Wait for the barrier", 124, Ring + ToSign, 100);
        signs.Add("Pause for a moment", 230, Ring + ToSign);
    }

    /// <summary>Cars from the north and the south wait for those on the street.</summary>
    static void AddPriorityRoad(Town town)
    {
        var crossing = Unlit(town, Middle);
        crossing.North.Weight = crossing.South.Weight = 2; // so that there is always somebody who has to wait
        foreach (var node in (ReadOnlySpan<TrafficNode>)[crossing.West, crossing.East])
            foreach (var path in node.Lanes.SelectMany(lane => lane.paths))
                path.Priority += 2;
    }

    /// <summary>Who comes from the right goes first.</summary>
    static TownPiece Unlit(Town town, float x) =>
        town.Crossroad(x, Street, set: c => c.Lights.addTrafficLights = c.Lights.addPedestrianLights = false);

    /// <summary>It has two lanes, so nobody stays behind.</summary>
    static void AddSlowVan(Town town)
    {
        AddCircuit(town, -95, 145, Avenues, lanes: 2, cars: 0.4f);
        AddSpecialCar(town, 25, Avenues - 2, "Slow van", c =>
        {
            c.Model = CarKinds.Of(VanModel.Van).Number;
            c.SetUp = (entities, van) => entities.Write<TrafficSettingsComponent>(van).MaxSpeed = 15 / 3.6f;
        });
    }

    static void AddEarlyStopper(Town town) =>
        AddSpecialCar(town, East - 60, Street - TownPieces.LaneWidth / 2, "Lorry that stops early", c => c.Model = RulesCity.EarlyStopper);

    /// <summary>Chance may leave hardly anybody on a street that leads nowhere else.</summary>
    static void AddPasserBy(Town town, float x, float street) =>
        AddSpecialCar(town, x, street - TownPieces.LaneWidth / 2, "Passer-by", c => c.Model = CarKinds.Of(CarModels.Taxi).Number);

    /// <summary>It starts to the east.</summary>
    static void AddSpecialCar(Town town, float x, float z, string name, Action<SpecialCar> set) =>
        town.Root.Scene.Create(name, town.Root).Add<SpecialCar>(c =>
        {
            c.Transform.Place(town.At(x, z), Rotations.Yaw(90));
            set(c);
        });

    /// <summary>One stands near the kerb, and is passed on the left when nobody comes. The other leaves more room on its right.</summary>
    static void AddBrokenDownCars(Town town)
    {
        BrokenDownCar.Place(town.Root, town.At(Middle, Wreck - TownPieces.LaneWidth / 2 - 0.3f), yaw: 90);
        BrokenDownCar.Place(town.Root, town.At(Middle, WideWreck - TownPieces.LaneWidth / 2 + 1), yaw: 90);
    }

    /// <summary>Cars turn round at both ends, so that all of them come by again and again.</summary>
    static void AddStreet(Town town, float z, int lanes, float speed = 60, bool isLongRoad = false)
    {
        town.DeadEnd(West, z, yaw: 270, lanes);
        var road = town.Piece(RoadSegmentType.StraightRoad, isLongRoad ? Middle : East - 30, z, yaw: 90, c =>
        {
            if (isLongRoad)
                c.crossroadWidth = LongRoad / 2;
            c.laneCount = lanes;
            c.Paths.straightRoadPathSpeedLimit = speed;
        });
        if (isLongRoad)
            road.West.ChanceToSpawn = 0; // else a car to the east could appear on top of what has broken down
        town.DeadEnd(East, z, yaw: 90, lanes);
    }

    /// <summary>Returns its south-east corner.</summary>
    static TownPiece AddCircuit(Town town, float west, float east, float south, int lanes, float cars = FewCars)
    {
        var corner = Turn(east, south, yaw: 90);
        Turn(west, south, yaw: 180);
        Turn(west, south + Depth, yaw: -90);
        Turn(east, south + Depth, yaw: 0);
        return corner;

        TownPiece Turn(float x, float z, float yaw)
        {
            var piece = town.Turn(x, z, yaw, creator =>
            {
                creator.laneCount = lanes;
                creator.crossroadWidth = Corner;
            });
            Thin(piece, cars);
            return piece;
        }
    }

    /// <summary>Few cars appear on the roads from here.</summary>
    static void Thin(TownPiece piece, float cars = FewCars)
    {
        foreach (var node in piece.Creator.createdTrafficNodes)
            node.ChanceToSpawn = cars;
    }
}
