using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Shows the rules by which traffic drives. Each rule has its place, with a sign that names it. The roads lie in rows, seen from the south.
/// All scenes <c>traffic-rules…</c> share them.
/// </summary>
public static class RulesScene
{
    const float West = 50, Middle = 170, East = 290;

    /// <summary>Metres from the town's origin north to the southern road of each row, from the nearest to the farthest row.</summary>
    const float WideStreet = -72, NarrowStreet = -30, JunctionStreet = 68, Avenues = 115, Ring = 185;

    const float Depth = 42; // metres between the two long roads of a circuit
    const float SignDistance = 14; // metres from a road to the sign behind it

    /// <summary>The chance that a car appears at a corner of a circuit. It is low, so that most cars appear elsewhere.</summary>
    const float FewCars = 0.15f;

    /// <summary>Metres from a corner to the ends of its curve. In a narrower curve buses would reach the lamp posts.</summary>
    const float CurveLength = 17;

    /// <summary>Speed limit in km/h of the street with the broken-down cars.</summary>
    const float SlowStreetSpeed = 30;

    /// <summary>
    /// How far an oncoming car drives at <see cref="SlowStreetSpeed"/> while another car passes a broken-down one, in metres. Oncoming cars
    /// don't see the passing car, so the lane must be free that far.
    /// </summary>
    const float PassingDistance = 85;

    /// <summary>
    /// Length of a road made in one piece, in metres. Only on such a road cars know the oncoming lane, and wait until it is free.
    /// </summary>
    const float LongRoad = 120;

    static readonly CityReach reach = new(Visible: 400, Farthest: 550, Cars: 100, CarsAtOnce: 4) { PeopleForEachNode = 0 };

    /// <param name="detection">How cars detect each other. Without casts they can't detect broken-down cars, so there are none.</param>
    /// <param name="junctionRules">Changes how cars decide who has right of way.</param>
    /// <param name="about">Text for the player: what is special about this version of the scene.</param>
    public static void Fill(
        Scene scene,
        DetectObstacleMode detection = DetectObstacleMode.Hybrid,
        Func<TrafficObstacleConfig, TrafficObstacleConfig>? junctionRules = null,
        string about = "Each sign names what can be seen in front of it")
    {
        var camera = TownScene.AddCamera(scene);
        camera.Transform.Place(new(670, 60, 365), Rotations.Look(new(0, -0.36f, 1)));
        var hasBrokenDownCars = detection != DetectObstacleMode.CalculateOnly;
        var town = Build(scene, hasBrokenDownCars);
        var signs = new SightSigns(town);
        AddSigns(signs, hasBrokenDownCars);
        TownGuide.Add(scene, "Traffic rules", about, TownOrdersScene.MouseHint, TownOrdersScene.GamepadHint, signs.Sights);
        town.TrafficRules = authored => SetRules(authored, detection, junctionRules);
        new RulesCity { Reach = reach }.Start(town, camera);
        TownOrdersScene.AddCarSelector(scene);
    }

    static void SetRules(
        SceneObject authored,
        DetectObstacleMode detection,
        Func<TrafficObstacleConfig, TrafficObstacleConfig>? junctionRules)
    {
        authored.Get<TrafficSettings>()!.trafficCarSettingsConfig!.DetectObstacleMode = detection;
        if (junctionRules is not null)
            authored.Get<TrafficObstacleConfigAuthoring>()!.Config = junctionRules(TrafficValues.Obstacles);
        authored.Get<TrafficCollisionConfigAuthoring>()!.Config = new()
        {
            AvoidanceType = AvoidanceType.Advanced,
            OppositeLaneMaxObstacleDistanceSq = PassingDistance * PassingDistance,
        };

        // Cars change lanes at random, so that there is always one on the lane that ends.
        authored.Get<TrafficChangeLaneConfigAuthoring>()!.Config =
            TrafficValues.LaneChanges with { RandomChangeLaneChance = 1, RandomChangeLaneFrequency = 6 };

        if (detection == DetectObstacleMode.RaycastOnly)
            SetRulesForCasts(authored);
    }

    /// <summary>
    /// Sets the rules for cars that detect others only by rays. They stop for every car that they see, so two of them may wait for each
    /// other anywhere. One of them has to back up then.
    /// </summary>
    static void SetRulesForCasts(SceneObject authored)
    {
        var casts = authored.Get<TrafficRaycastConfigAuthoring>()!;
        casts.raycastOnlyLayer = casts.hybridModeLayer | 1u << Layers.Traffic;
        var collisions = authored.Get<TrafficCollisionConfigAuthoring>()!;
        collisions.Config = collisions.Config with { PassesCarsWithDriver = false };
        authored.Get<TrafficAvoidanceConfigAuthoring>()!.Config = new() { CountSeenObstacles = true };

        // Drivers with a character of their own never back up while they see a car ahead.
        authored.Get<TrafficBehaviorConfigAuthoring>()!.trafficBehaviorConfig = new();
    }

    static Town Build(Scene scene, bool hasBrokenDownCars)
    {
        var town = new Town(scene, new(500, 0, 500));
        AddStreet(town, NarrowStreet, lanes: 1, SlowStreetSpeed, isLongRoad: hasBrokenDownCars);
        AddStreet(town, WideStreet, lanes: 3);
        if (hasBrokenDownCars)
        {
            AddBrokenDownCars(town);
            AddPasserBy(town, West + 25, NarrowStreet);
            AddPasserBy(town, East - 45, NarrowStreet);
            for (var i = 0; i < 4; i++)
                AddPasserBy(town, West + 30 + 12 * i, JunctionStreet);
        }
        AddStreet(town, NarrowStreet + Depth, lanes: 1);
        town.Parking(110, NarrowStreet + Depth, yaw: 270, places: 8);
        CrossroadWithoutLights(town, West);
        AddPriorityRoad(town);
        var arrow = town.Crossroad(East, JunctionStreet, yaw: 270, c => c.directionCount = 3);
        AddSlowVan(town);
        LaneEnd.Add(town, 60, Avenues + Depth);
        var buses = AddCircuit(town, 195, 435, Avenues, lanes: 2);
        var stop = town.BusStop(255, Avenues, yaw: 270, lanes: 2);
        for (var i = 0; i < 3; i++)
            AddPasserBy(town, 250 + 25 * i, Avenues + Depth); // these taxis drive round the circuit, and keep off the bus lane
        AddCircuit(town, West, East, Ring, lanes: 1);
        town.AddBarriers(town.Piece(RoadSegmentType.StraightRoad, 110, Ring, yaw: 90));
        var pause = town.Piece(RoadSegmentType.StraightRoad, 230, Ring, yaw: 90);
        town.Finish(hasHouses: false);

        ArrowLight.AddForRightTurn(arrow.Creator, arrow.West);
        arrow.South.Weight = 3; // most cars turn
        BusLane.Add(town, buses.West);
        town.Transit.BusLine(buses: 2, stop.Stop);
        pause.West.TrafficNodeType = TrafficNodeType.Idle;
        AddEarlyStopper(town);
        return town;
    }

    static void AddSigns(SightSigns signs, bool hasBrokenDownCars)
    {
        if (hasBrokenDownCars)
        {
            signs.Add("Pass a broken-down car", Middle, NarrowStreet + SignDistance);
            signs.Add("Pass on the free side", Middle, WideStreet + SignDistance);
        }
        else
            signs.Add("Change lanes", Middle, WideStreet + SignDistance);
        signs.Add("Park and drive on", 110, NarrowStreet + Depth + 17);
        signs.Add("Give way to the right", West + 22, JunctionStreet + SignDistance, West);
        signs.Add("Click a car, then a road", West + 82, JunctionStreet + SignDistance);
        signs.Add("Priority road", Middle + 22, JunctionStreet + SignDistance, Middle);
        signs.Add("Turn right at the arrow", East + 14, JunctionStreet + SignDistance, East);
        signs.Add("The lorry stops early", East - 45, JunctionStreet + SignDistance);
        signs.Add("Pass a slow van", 25, Avenues + SignDistance);
        signs.Add("Merge in time", 64, Avenues + Depth + SignDistance);
        signs.Add("Bus lane", 325, Avenues + SignDistance);
        signs.Add("Bus stop", 250, Avenues + 19);
        signs.Add("Wait for the barrier", 124, Ring + SignDistance, 100);
        signs.Add("Pause for a moment", 230, Ring + SignDistance);
    }

    /// <summary>Adds a junction at which cars from the north and the south wait for those on the street.</summary>
    static void AddPriorityRoad(Town town)
    {
        var crossing = CrossroadWithoutLights(town, Middle);
        crossing.North.Weight = crossing.South.Weight = 2; // so that there is always a car that has to wait
        foreach (var node in (ReadOnlySpan<TrafficNode>)[crossing.West, crossing.East])
            foreach (var path in node.Lanes.SelectMany(lane => lane.paths))
                path.Priority += 2;
    }

    /// <summary>Adds a junction without traffic lights, where cars from the right have right of way.</summary>
    static TownPiece CrossroadWithoutLights(Town town, float x) =>
        town.Crossroad(x, JunctionStreet, set: c => c.Lights.addTrafficLights = c.Lights.addPedestrianLights = false);

    /// <summary>Adds a circuit with a slow van. It has two lanes, so that other cars can pass the van.</summary>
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
        AddSpecialCar(
            town,
            East - 60,
            JunctionStreet - TownPieces.LaneWidth / 2,
            "Lorry that stops early",
            c => c.Model = RulesCity.EarlyBrakingLorry);

    /// <summary>
    /// Adds a taxi that is always there. No cars come from other parts of the town, so the street might be nearly empty by chance.
    /// </summary>
    static void AddPasserBy(Town town, float x, float street) =>
        AddSpecialCar(town, x, street - TownPieces.LaneWidth / 2, "Passer-by", c => c.Model = CarKinds.Of(CarModels.Taxi).Number);

    /// <summary>Adds a car that starts towards the east.</summary>
    static void AddSpecialCar(Town town, float x, float z, string name, Action<SpecialCar> set) =>
        town.Root.Scene.Create(name, town.Root).Add<SpecialCar>(c =>
        {
            c.Transform.Place(town.At(x, z), Rotations.Yaw(90));
            set(c);
        });

    /// <summary>
    /// Adds two broken-down cars. One stands near the kerb, and is passed on the left when the oncoming lane is free. The other is passed
    /// on its right.
    /// </summary>
    static void AddBrokenDownCars(Town town)
    {
        BrokenDownCar.Place(town.Root, town.At(Middle, NarrowStreet - TownPieces.LaneWidth / 2 - 0.3f), yaw: 90);
        BrokenDownCar.Place(town.Root, town.At(Middle, WideStreet - TownPieces.LaneWidth / 2 + 1), yaw: 90);
    }

    /// <summary>Adds a street on which cars turn round at both ends, so that the same cars come by again and again.</summary>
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
            road.West.ChanceToSpawn = 0; // otherwise a car could appear on top of the broken-down one
        town.DeadEnd(East, z, yaw: 90, lanes);
    }

    /// <summary>Adds four roads in a rectangle, and returns their south-east corner.</summary>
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
                creator.crossroadWidth = CurveLength;
            });
            ReduceTraffic(piece, cars);
            return piece;
        }
    }

    /// <summary>Lowers the chance that cars appear on the roads that start at this piece.</summary>
    static void ReduceTraffic(TownPiece piece, float cars = FewCars)
    {
        foreach (var node in piece.Creator.createdTrafficNodes)
            node.ChanceToSpawn = cars;
    }
}
