using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>How cars drive on the map's streets: 7 metres wide, with sharp corners.</summary>
static class TrafficValues
{
    /// <summary>
    /// Metres within which cars see what isn't on the road graph. Casts only search neighbouring cells, so both must agree.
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

    public static TrafficCarSpawnerConfig Spawner(DriveReach reach) => new()
    {
        preferableCount = reach.Cars,
        maxSpawnCountByIteration = reach.CarsAtOnce,
        hashMapCapacity = reach.Cars,
        maxCarsPerNode = 1.65f, // thins the outskirts; with 1.5 somebody who is fast meets too few
        minSpawnDelay = 0.1f,
        maxSpawnDelay = 0.3f,
        minSpawnCarDistance = 10,
    };

    public static readonly TrafficDestinationConfig Navigation = new()
    {
        MaxDistanceFromPreviousLightSQ = 0.1f * 0.1f, // else yellow stops cars inside the junction
        RandomLateralOffset = 0.2f, // it moves them towards oncoming traffic
        OutOfPathMethod = OutOfPathResolveMethod.SwitchNode,
        MinDistanceToOutOfPath = 2,
        MaxDistanceToOutOfPath = 7,
    };

    /// <summary>Where trucks turn, cars wait for green a car's half length farther back, and so leave them the ground.</summary>
    public static readonly TrafficDestinationConfig NavigationAmongTrucks = Navigation with { MinDistanceToNewLight = 9 };

    public static readonly TrafficObstacleConfig Obstacles = new()
    {
        SelectOtherPathDuringJam = true,
        IgnoreGroup = false, // a truck would turn into a parking place for cars, and find no way out that is open to it
        MaxDistanceToObstacle = 10, // from the middle of the car: so it stops a metre and more behind a trailer, also from 50 km/h

        // Crossings may lie 15 m apart. Who stops far before a car that crosses his way blocks the crossing behind him.
        StopDistanceBeforeIntersection = 7.5f,
        StopDistanceForSameTargetNodeSq = 10 * 10,
        BrakingBeforeIntersection = 15,
        RoomToMerge = 5,
    };

    /// <summary>
    /// Where crossroads lie close together and cars stand in them, nobody may change his mind in every frame about who goes first.
    /// </summary>
    public static readonly TrafficObstacleConfig ObstaclesInCrowdedStreets = Obstacles with
    {
        RoomToMerge = 0,
        SizeOffsetToIntersectPoint = 0, // only those have this margin who may go on, so two cars would give way to each other by turns

        // Cars that wait don't have it. So those that come from all sides would all wait
        // in one frame, and none in the next. The nearest goes first instead.
        PriorityToRight = false,
    };

    /// <summary>
    /// Cars take their time to change lanes: on a short way they turn so far that they swing over the new lane, most of all where
    /// pictures come slowly. Without these values no car minds those ahead, whether it changes lanes or not.
    /// </summary>
    public static readonly TrafficChangeLaneConfig LaneChanges = new()
    {
        MaxChangeLaneOffset = 24,
        MaxTargetLaneCarDistance = 30,
    };

    /// <summary>Nobody stops for people on the pavement. But whoever flees may run across at red.</summary>
    public static readonly TrafficNpcObstacleConfig PeopleInTheWay = new()
    {
        ObstacleActionStates = ActionState.CrossingTheRoad | ActionState.ScaryRunning,

        // A car that stands looks only 2 m ahead, and hardly beside itself: else
        // it waits for ever for people who can't get past other cars.
        SideOffsetX = 2,
        StandingSideRate = 0.3f,
        LooksIntoTurns = true,
        TouchDistance = 0.3f, // somebody's half width
        SquareLength = 6,
        MinMaxSpeedArea = new Vector2(10, 30) / 3.6f,
    };

    public static readonly TrafficCollisionConfig Collisions = new() { AvoidanceType = AvoidanceType.Simple };

    /// <summary>
    /// Nobody comes so close that a bus, whose middle is far from its front, would touch the vehicle
    /// ahead. Nor does anybody take so long to pull away that a queue doesn't get over its junction.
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

    /// <summary>Of the distance that others keep. In a queue some 3 metres are left between two cars.</summary>
    const float CloseRanks = 0.65f;

    /// <summary>
    /// These pull away at once. Where many cars cross without lights, the way is often free only for
    /// moments, and who takes his time never gets over. And they queue closely, so that a queue seldom
    /// reaches back to the crossing behind it. Long vehicles have drivers of their own.
    /// </summary>
    public static readonly TrafficBehaviorConfigContainer DriversInCrowdedStreets = new()
    {
        UseRandomBehavior = true,
        Behaviors = [.. Drivers.Behaviors.Select(static kind =>
            kind with { IdleInputDuration = Vector2.Zero, TailgateRate = kind.TailgateRate * CloseRanks })],
    };

    /// <summary>Below half the green, so that a ring of cars that block each other ends.</summary>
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
