using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>Settings for traffic. They suit the map's streets, which are 7 metres wide and have sharp corners.</summary>
static class TrafficValues
{
    /// <summary>
    /// Distance in metres within which cars see obstacles that aren't on the road graph. It is also the size of the cells, because rays
    /// search only neighbouring cells.
    /// </summary>
    const float Sight = 25;

    public static GeneralSettingDataSimulation Features(bool hasStreetLife) => new()
    {
        HasTraffic = hasStreetLife,
        HasPedestrian = hasStreetLife,
        WorldSimulationType = WorldSimulationType.HybridScene,
        BenchSystemSupport = false,
        ChangeLaneSupport = false,
        TrafficPublicSupport = false,
        TrainSupport = false,
        TrafficParkingSupport = false,
    };

    public static TrafficCarSettingsConfig Cars => new()
    {
        SimplePhysics = SimplePhysicsSimulationType.FollowTarget,
        DefaultLaneSpeed = 50,
        MaxCarSpeed = 50,
        MaxSteerAngle = 50,
        RotationSpeed = 10,
        RotationSpeedCurve = new(new CurveKey(0, 1)),
    };

    public static TrafficCarSpawnerConfig Spawner(CityReach reach) => new()
    {
        preferableCount = reach.Cars,
        maxSpawnCountByIteration = reach.CarsAtOnce,
        hashMapCapacity = reach.Cars,
        maxCarsPerNode = reach.CarsForEachNode,
        minSpawnDelay = 0.1f,
        maxSpawnDelay = 0.3f,
        minSpawnCarDistance = 10,
    };

    public static readonly TrafficDestinationConfig Navigation = new()
    {
        MaxDistanceFromPreviousLightSQ = 0.1f * 0.1f, // with more, a yellow light would stop cars inside the junction
        RandomLateralOffset = 0.2f, // the offset moves cars towards the oncoming traffic, so it has to be small
        OutOfPathMethod = OutOfPathResolveMethod.SwitchNode,
        MinDistanceToOutOfPath = 2,
        MaxDistanceToOutOfPath = 7,
    };

    /// <summary>Where trucks turn, cars stop half a car's length farther from a red light, so that trucks have room to turn.</summary>
    public static readonly TrafficDestinationConfig NavigationAmongTrucks = Navigation with { MinDistanceToNewLight = 9 };

    /// <summary>Far enough from a red light for a car at 55 km/h to slow down without locking its wheels.</summary>
    public static readonly TrafficApproachConfig Approach = new() { StoppingDistanceToLight = 20 };

    public static readonly TrafficObstacleConfig Obstacles = new()
    {
        SelectOtherPathDuringJam = true,
        IgnoreGroup = false, // otherwise a truck would turn into a parking place for cars, and find no path out of it that it may use

        // From the middle of the car. So it stops more than a metre behind a trailer, even from 50 km/h, and has room to swing out.
        MaxDistanceToObstacle = 10.25f,

        // Junctions may be only 15 m apart. A car that stopped farther from a crossing car would block the junction behind it.
        StopDistanceBeforeIntersection = 7.5f,
        StopDistanceForSameTargetNodeSq = 10 * 10,
        GivesWayInTime = true,
        RoomToMerge = 5,
    };

    /// <summary>
    /// For streets where junctions are close together and full of cars: here a car must not change its decision about who goes first in
    /// every frame.
    /// </summary>
    public static readonly TrafficObstacleConfig ObstaclesInCrowdedStreets = Obstacles with
    {
        RoomToMerge = 0,

        // This margin counts only for cars that drive. With one, a car would decide anew whenever the other one stops or starts, and both
        // would take turns in giving way.
        SizeOffsetToIntersectPoint = 0,

        // With priority from the right, cars that come from all sides at once would all wait for each other. Cars that wait have no
        // priority, so in the next frame they would all start, and then all wait again. Without it, the nearest car goes first.
        PriorityToRight = false,
    };

    /// <summary>
    /// Cars change lanes over a long distance. Over a short one they would turn so sharply that they swing beyond the new lane, above all
    /// at a low frame rate. These settings are needed in every city: without them, no car minds the cars ahead, even if it never changes
    /// lanes.
    /// </summary>
    public static readonly TrafficChangeLaneConfig LaneChanges = new()
    {
        MaxChangeLaneOffset = 24,
        MaxTargetLaneCarDistance = 30,
    };

    /// <summary>
    /// Cars don't stop for people on the pavement, unless they would touch them. But they do for people who flee, because these may run
    /// across at red.
    /// </summary>
    public static readonly TrafficNpcObstacleConfig PeopleAsObstacles = new()
    {
        ObstacleActionStates = ActionState.CrossingTheRoad | ActionState.ScaryRunning,

        // A standing car checks little room, or it would wait for ever for people who can't get past other cars: hardly any beside it, and
        // 2 m before it. The other 4 m of the area's length lie beside the car.
        SideOffsetX = 2,
        StandingSideRate = 0.3f,
        SquareLength = 6,
        LooksIntoTurns = true,
        TouchDistance = 0.4f, // half the width of a person, and a hand's breadth
        MinMaxSpeedArea = new Vector2(10, 30) / 3.6f,
    };

    /// <summary>
    /// Neighbouring places are only half a metre wider than a car. So cars steer onto the line of their place until they nearly stand on
    /// it, but gently: a van that is still slanted when its front gets between the others touches them. Only the last metre and a half
    /// serves to straighten the car.
    /// </summary>
    public static readonly TrafficParkingConfig Parking = new()
    {
        AlignmentDistanceThreshold = 1.5f,
        CorrectionStrength = 0.5f,
        CustomSteeringAngle = 15,
    };

    public static readonly TrafficCollisionConfig Collisions = new() { AvoidanceType = AvoidanceType.Simple };

    /// <summary>
    /// All drivers keep so much distance that a bus, whose middle is far from its front, doesn't touch the vehicle ahead. All pull away
    /// fast enough for a queue to get over its junction while the light is green.
    /// </summary>
    public static readonly TrafficBehaviorConfigContainer Drivers = new()
    {
        UseRandomBehavior = true,
        Behaviors =
        [
            new() { Name = "Usual", Weight = 0.5f, IdleInputDuration = new(0, 0.4f) },
            new()
            {
                Name = "Considerate",
                Weight = 0.25f,
                TailgateRate = new(1, 1.2f),
                AccelerationRate = new(2, 5),
                SpeedingRate = new(0.9f, 1),
                IdleInputDuration = new(0.2f, 0.8f),
                RandomChangeLaneDuration = new(20, 30),
                ApproachDistanceRate = new(1, 1.2f),
                ApproachDistanceRateSoft = new(1, 1.2f),
            },
            new()
            {
                Name = "Calm",
                Weight = 0.15f,
                TailgateRate = new(1.1f, 1.4f),
                AccelerationRate = new(1.5f, 2.5f),
                SpeedingRate = new(0.75f, 0.9f),
                IdleInputDuration = new(0.5f, 1.2f),
                ApproachDistanceRate = new(1, 1.5f),
                ApproachDistanceRateSoft = new(1, 1.5f),
            },
            new()
            {
                Name = "Hurried",
                Weight = 0.1f,
                TailgateRate = new(0.9f, 1),
                SpeedingRate = new(1.05f, 1.15f),
                RandomChangeLaneDuration = new(5, 10)
            },
        ],
    };

    /// <summary>Share of the usual distance that cars keep in a queue. It leaves some 3 metres between two cars.</summary>
    const float QueueDistance = 0.65f;

    /// <summary>
    /// Drivers for crowded streets. They pull away at once: where many cars cross without lights, a gap often lasts only a moment. They
    /// also queue closely, so that a queue seldom reaches back to the junction behind it. Long vehicles have drivers of their own.
    /// </summary>
    public static readonly TrafficBehaviorConfigContainer DriversInCrowdedStreets = new()
    {
        UseRandomBehavior = true,
        Behaviors = [.. Drivers.Behaviors.Select(static kind =>
            kind with { IdleInputDuration = Vector2.Zero, TailgateRate = kind.TailgateRate * QueueDistance })],
    };

    /// <summary>
    /// A car that gets nowhere for this many seconds is removed, or moved back onto its lane. It can take twice as long, and each red light
    /// starts the time anew. So this has to be less than half a green phase, which lasts 15 seconds.
    /// </summary>
    public static readonly TrafficAntistuckConfig Stuck = new() { ObstacleStuckTime = 7 };

    public static readonly RaycastConfig Casts = new()
    {
        MaxRayLength = Sight,
        CellHashSize = Sight,
        CastFrequency = new(0.04f, 0.08f),
        SideOffset = 0.9f,
        CheckColliderType = ParentColliderType.Child, // truck and trailer have their entities on a child
    };
}
