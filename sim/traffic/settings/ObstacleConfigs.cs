using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Traffic;

/// <summary>How a car finds what is ahead of it on the road graph. Distances in metres.</summary>
public sealed record TrafficObstacleConfig
{
    public float MaxDistanceToObstacle { get; init; } = 9;

    // Closer than this, a car adapts its speed to the one ahead.
    public float MinDistanceToStartApproach { get; init; } = 16;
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
    /// Metres a second squared that all cars reach when they brake. Whoever is fast then takes his turn at a crossing
    /// while he can still stop before it; with 0 everybody does so at the distances above.
    /// </summary>
    public float BrakingBeforeIntersection { get; init; }

    /// <summary>
    /// Metres by which cars stop earlier for each other where one path runs into another: there they touch long before the paths meet.
    /// It needs <see cref="BrakingBeforeIntersection"/>.
    /// </summary>
    public float RoomToMerge { get; init; }
    public float CloseDistanceToChangeLanePoint { get; init; } = 7;
    public float MaxDistanceToObstacleChangeLane { get; init; } = 5;

    /// <summary>Cosine of the angle within which another car counts as in front.</summary>
    public float InFrontOfViewDot { get; init; } = 0.4f;
    public float NeighboringDistanceSQ { get; init; } = 5 * 5;
    public bool CheckApproachingVehicles { get; init; } = true;

    /// <summary>Don't enter a crossing that can't be left.</summary>
    public bool AvoidCrossroadJam { get; init; } = true;
    public bool SelectOtherPathDuringJam { get; init; }
    public bool IgnoreGroup { get; init; } = true;

    /// <summary>Seconds.</summary>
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

/// <summary>How a car finds people ahead of it. Distances in metres.</summary>
public sealed record TrafficNpcObstacleConfig
{
    /// <summary>People who do anything of this are seen.</summary>
    public ActionState ObstacleActionStates { get; init; } = (ActionState)(-1);
    public float CheckDistanceSQ => (SquareLength + 1) * (SquareLength + 1);
    public float SquareLength { get; init; } = 8;
    public float SideOffsetX { get; init; } = 1.4f;

    /// <summary>The share of <see cref="SideOffsetX"/> that counts for a car that stands.</summary>
    public float StandingSideRate { get; init; } = 1;

    /// <summary>A car that turns also looks along its path, so that it stops before it turns towards somebody.</summary>
    public bool LooksIntoTurns { get; init; }

    /// <summary>
    /// Metres round a car's body within which it slows down for everybody, whatever he does: a car
    /// that turns swings over the kerb, where people wait. 0 for cars that don't.
    /// </summary>
    public float TouchDistance { get; init; }

    /// <summary>Metres a second at which a car drives on past people so near. It pushes them aside, but nobody falls.</summary>
    public float TouchSpeed { get; init; } = 1;
    public float RateOffsetZ { get; init; } = -0.8f;
    public float MaxYDiff { get; init; } = 2;

    /// <summary>Look farther ahead at speed.</summary>
    public bool DynamicSpeedArea { get; init; } = true;

    /// <summary>Metres a second.</summary>
    public Vector2 MinMaxSpeedArea { get; init; } = new Vector2(45, 90) / 3.6f;
}

public struct TrafficNpcObstacleConfigReference
{
    public TrafficNpcObstacleConfig Config;
}

/// <summary>How a car feels its way with casts. Distances in metres.</summary>
public sealed record RaycastConfig
{
    public float SideOffset { get; init; } = 0.6f;
    public float MaxRayLength { get; init; } = 15;
    public float MaxRayLengthSQ => MaxRayLength * MaxRayLength;
    public float MinRayLength { get; init; } = 8;
    public float BoxCastHeight { get; init; } = 1;
    public float RayYaxisOffset { get; init; } = 0.5f;
    public float DotDirection { get; init; } = 0.35f;
    public float CastOffset { get; init; } = 0.1f;

    /// <summary>Least and most seconds between two casts of a car.</summary>
    public Vector2 CastFrequency { get; init; } = new(0.15f, 0.3f);
    public float CellHashSize { get; init; } = 10;

    /// <summary>One bit for each layer that casts hit.</summary>
    public uint RaycastFilter { get; init; } = uint.MaxValue;
    public ParentColliderType CheckColliderType { get; init; } = ParentColliderType.Parent;
}

public enum ParentColliderType
{
    Parent = 0,
    Child = 1,
}

public struct RaycastConfigReference
{
    public RaycastConfig Config;
}
