using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Traffic;

/// <summary>How a car finds obstacles on the road graph. Distances in metres.</summary>
public sealed record TrafficObstacleConfig
{
    public float MaxDistanceToObstacle { get; init; } = 9;

    /// <summary>
    /// Within this distance, a car drives as slowly as the one ahead, down to <see cref="TrafficApproachConfig.MinApproachSpeed"/>.
    /// </summary>
    public float MinDistanceToStartApproach { get; init; } = 16;

    /// <summary>The same down to <see cref="TrafficApproachConfig.MinApproachSpeedSoft"/>.</summary>
    public float MinDistanceToStartApproachSoft { get; init; } = 32;

    public float MinDistanceToCheckNextPath { get; init; } = 20;
    public float ShortPathLength { get; init; } = 12;
    public IntersectCalculationMethod IntersectCalculation { get; init; } = IntersectCalculationMethod.ProjectAndBounds;
    public float CalculateDistanceToIntersectPointSq { get; init; } = 22 * 22;
    public float SizeOffsetToIntersectPoint { get; init; } = 1;
    public float StopDistanceBeforeIntersection { get; init; } = 10;
    public float StopDistanceBeforeIntersectionSq => StopDistanceBeforeIntersection * StopDistanceBeforeIntersection;
    public float StopDistanceForSameTargetNodeSq { get; init; } = 14 * 14;

    /// <summary>
    /// Whether a fast car decides to give way while it can still stop before the intersection. Otherwise, all cars decide at the distances
    /// above.
    /// </summary>
    public bool GivesWayInTime { get; init; }

    /// <summary>
    /// Metres by which cars stop earlier for each other where one path joins another, because there they touch long before the paths meet.
    /// Used only with <see cref="GivesWayInTime"/>.
    /// </summary>
    public float RoomToMerge { get; init; }
    public float CloseDistanceToChangeLanePoint { get; init; } = 7;
    public float MaxDistanceToObstacleChangeLane { get; init; } = 5;

    /// <summary>Cosine of the angle within which another car counts as in front.</summary>
    public float InFrontOfViewDot { get; init; } = 0.4f;
    public float NeighboringDistanceSQ { get; init; } = 5 * 5;
    public bool CheckApproachingVehicles { get; init; } = true;

    /// <summary>Whether cars wait before a junction while there is no room for them behind it.</summary>
    public bool AvoidCrossroadJam { get; init; } = true;
    public bool SelectOtherPathDuringJam { get; init; }

    /// <summary>Whether such another path may also be one that isn't open to vehicles of the car's type.</summary>
    public bool IgnoreGroup { get; init; } = true;

    /// <summary>Seconds after which a car that is held up chooses another path.</summary>
    public float StuckTime { get; init; } = 6;
    public ObstacleType StuckObstacleTypes { get; init; } =
        ObstacleType.JamCase_1 | ObstacleType.Intersect_2_TargetCarCloseToIntersectPoint | ObstacleType.Intersect_3_OtherHasPriority;
    public bool PriorityToRight { get; init; } = true;
}

public enum IntersectCalculationMethod
{
    Distance = 0,
    ProjectAndBounds = 1,
    Bounds = 2,
}

public struct TrafficObstacleConfigReference
{
    public TrafficObstacleConfig Config;
}

/// <summary>How a car finds pedestrians ahead of it. Distances in metres.</summary>
public sealed record TrafficNpcObstacleConfig
{
    /// <summary>Pedestrians in any of these states count as obstacles.</summary>
    public ActionState ObstacleActionStates { get; init; } = (ActionState)(-1);
    public float CheckDistanceSQ => (SquareLength + 1) * (SquareLength + 1);
    public float SquareLength { get; init; } = 8;
    public float SideOffsetX { get; init; } = 1.4f;

    /// <summary>The share of <see cref="SideOffsetX"/> that is used while the car stands.</summary>
    public float StandingSideRate { get; init; } = 1;

    /// <summary>Whether a car also checks along its path in a turn, so that it stops before it turns towards a pedestrian.</summary>
    public bool LooksIntoTurns { get; init; }

    /// <summary>
    /// Metres round a car's body within which it slows down for all pedestrians, whatever they do: in a turn, a car
    /// swings over the kerb, where pedestrians wait. 0 turns this off.
    /// </summary>
    public float TouchDistance { get; init; }

    /// <summary>
    /// Metres per second at which a car drives past pedestrians within <see cref="TouchDistance"/>. It pushes them aside, but they don't
    /// fall.
    /// </summary>
    public float TouchSpeed { get; init; } = 1;

    /// <summary>
    /// Where the checked area begins: as a share of half the car's length, ahead of its middle, or behind it if below 0.
    /// </summary>
    public float RateOffsetZ { get; init; } = -0.8f;
    public float MaxYDiff { get; init; } = 2;

    /// <summary>Whether the checked area grows with the car's speed.</summary>
    public bool DynamicSpeedArea { get; init; } = true;

    /// <summary>Metres per second at which the area begins to grow, and at which it has doubled.</summary>
    public Vector2 MinMaxSpeedArea { get; init; } = new Vector2(45, 90) / 3.6f;
}

public struct TrafficNpcObstacleConfigReference
{
    public TrafficNpcObstacleConfig Config;
}

/// <summary>How a car finds obstacles by casts. Distances in metres.</summary>
public sealed record RaycastConfig
{
    /// <summary>Half the width of the box that is cast.</summary>
    public float SideOffset { get; init; } = 0.6f;
    public float MaxRayLength { get; init; } = 15;
    public float MaxRayLengthSQ => MaxRayLength * MaxRayLength;
    public float MinRayLength { get; init; } = 8;

    /// <summary>Half the height of the box that is cast.</summary>
    public float BoxCastHeight { get; init; } = 1;

    /// <summary>Height of the box's middle above the car's position.</summary>
    public float RayYaxisOffset { get; init; } = 0.5f;

    /// <summary>How far ahead of the car an obstacle has to be, so that the car casts for it.</summary>
    public float DotDirection { get; init; } = 0.35f;

    /// <summary>Distance from the car's front to the start of the cast.</summary>
    public float CastOffset { get; init; } = 0.1f;

    /// <summary>Shortest and longest time between two casts of a car, in seconds.</summary>
    public Vector2 CastFrequency { get; init; } = new(0.15f, 0.3f);
    public float CellHashSize { get; init; } = 10;

    /// <summary>One bit for each layer, or category of bodies, that casts hit.</summary>
    public uint RaycastFilter { get; init; } = uint.MaxValue;
    public ParentColliderType CheckColliderType { get; init; } = ParentColliderType.Parent;
}

/// <summary>Where the entity of a collider is found that a cast has hit.</summary>
public enum ParentColliderType
{
    /// <summary>On the collider's own object.</summary>
    Parent = 0,

    /// <summary>On the object to which the collider's <see cref="ColliderLink"/> refers, if it has one.</summary>
    Child = 1,
}

public struct RaycastConfigReference
{
    public RaycastConfig Config;
}
