namespace Streethaul.Sim.Traffic;

/// <summary>
/// The vehicle for which a car has to wait, and why; and how fast it may come closer to the one ahead. Written by
/// <see cref="TrafficObstacleSystem"/>. If that finds nothing, later systems may still <see cref="Add"/> a reason.
/// </summary>
public struct TrafficObstacleComponent
{
    public ApproachType ApproachType;
    public float ApproachSpeed;
    public Entity ObstacleEntity;
    public ObstacleType ObstacleType;
    public IgnoreType IgnoreType;

    public readonly bool HasObstacle => ObstacleEntity != Entity.Null && !Ignore;
    public readonly bool Ignore => IgnoreType != IgnoreType.None;

    public static TrafficObstacleComponent GetDefault() => new() { ApproachSpeed = -1 };

    /// <summary>Adds a reason to wait. The strongest ones are looked for first, so a reason that the car already has stays.</summary>
    internal void Add(Entity obstacle, ObstacleType why)
    {
        if (ObstacleEntity == Entity.Null)
            (ObstacleEntity, ObstacleType) = (obstacle, why);
    }
}

/// <summary>Why a car slows down.</summary>
public enum ApproachType
{
    None = 0,

    /// <summary>Another car is close ahead, or the car would touch it.</summary>
    Default = 1,

    /// <summary>Another car is farther ahead.</summary>
    Soft = 2,
    Light = 3,
    NoNextNode = 4,

    /// <summary>A lane with a lower speed limit begins some metres ahead.</summary>
    BrakingLaneSoft = 5,

    /// <summary>Such a lane begins right ahead.</summary>
    BrakingLane = 6,
}

/// <summary>Why a car waits for another vehicle. Each reason names the method that decides it.</summary>
[Flags]
public enum ObstacleType
{
    Undefined = 0,

    /// <summary>
    /// The other one is too close ahead on the car's path (<see cref="TrafficObstacleDefaultPathUtils.CheckPathForObstacle"/>) or on one of
    /// the next (<see cref="TrafficObstacleUtils.CheckNextPaths"/>).
    /// </summary>
    DefaultPath = 1,

    /// <summary>It is on a path that leads away from the same node (<see cref="TrafficObstacleUtils.CheckForNeighbourPath"/>).</summary>
    NeighborPath = 2,

    /// <summary>There is no room for the car behind the junction (<see cref="TrafficObstacleUtils.CheckForRoadJam"/>).</summary>
    JamCase_1 = 4,

    /// <summary>Both change to the same lane at the same place (<see cref="ChangeLaneObstacleCalcJob"/>).</summary>
    FewChangeLaneCars = 8,

    /// <summary>
    /// It changes to the car's lane: it is already too close ahead there (<see cref="TrafficObstacleDefaultPathUtils"/>), or it comes onto
    /// the lane just ahead of the car (<see cref="TrafficObstacleChangeLaneUtils"/>).
    /// </summary>
    ChangingLane = 16,

    // The other one is on a path that crosses or joins the car's path. RightOfWay decides the first five.

    /// <summary>It is nearer to the place where the paths meet.</summary>
    Intersect_1_TargetCarCloseToIntersectPoint = 32,

    /// <summary>It is already there.</summary>
    Intersect_2_TargetCarCloseToIntersectPoint = 64,
    Intersect_3_OtherHasPriority = 128,

    /// <summary>Neither has priority, and it is nearer.</summary>
    Intersect_4_SamePriority = 256,
    Intersect_5_PriorityToRight = 512,

    /// <summary>It has priority, and will soon reach the junction (<see cref="TrafficObstacleUtils.CheckForIntersectionPath"/>).</summary>
    Intersect_6_OtherHasPriority_Outside = 1024,

    /// <summary>
    /// The car would touch it, whatever lanes the two are on. <see cref="BodiesAhead"/> decides this for cars that drive on,
    /// <see cref="ObstacleCalcJob"/> for those that back up, and <see cref="TrafficMovementJob"/> for a step that would lead into it.
    /// </summary>
    WouldTouch = 2048,

    /// <summary>The car's way is free, but it lets the other one go first (<see cref="RightToGoComponent"/>).</summary>
    LetsPass = 4096,
}

public enum IgnoreType
{
    None = 0,
    Collision = 1,
    Avoidance = 2,
}

/// <summary>How fast a car may approach what is ahead of it.</summary>
public struct ApproachData
{
    public float Speed;
    public ApproachType ApproachType;
    public float Distance;

    public static ApproachData GetDefault() => new() { Speed = -1, Distance = float.MaxValue };
}

/// <summary>How far a car has got in driving round or away from an obstacle.</summary>
public struct TrafficAvoidanceComponent
{
    /// <summary>Simulation time since when the car has tried to drive on and stayed at <see cref="SavedPosition"/>.</summary>
    public float SavedTimestamp;
    public Vector2 SavedPosition;

    /// <summary>Simulation time from when the car may begin its next move.</summary>
    public float NextTime;

    /// <summary>The state to which the car returns when it has backed up.</summary>
    public AvoidanceState PreviousState;
    public AvoidanceState State;
    public AvoidanceFlags Flags;

    /// <summary>Why the car backs up, or did so last.</summary>
    public BackUpReason BackUpReason;
    public int RetryCount;

    /// <summary>The point beside the obstacle to which the car steers.</summary>
    public Vector3 Dst;

    /// <summary>To the side on which the car passes the obstacle.</summary>
    public Vector3 AvoidanceDir;
    public Entity ObstacleEntity;
    public Vector3 ObstaclePos;

    public readonly bool ChangeFailed => Flags.HasFlag(AvoidanceFlags.ChangeFailed);
    public readonly bool WaitedForPlayer => Flags.HasFlag(AvoidanceFlags.WaitedForPlayer);
    public readonly bool NextPath => Flags.HasFlag(AvoidanceFlags.NextPath);
    public readonly bool LeftAvoidance => Flags.HasFlag(AvoidanceFlags.LeftAvoidance);
    public readonly bool RecalcObstacle => State == AvoidanceState.RecalcObstacle;
}

/// <summary>
/// What a car does to get past an obstacle. <see cref="ObstacleDetour"/> chooses it, and <see cref="AdvancedAvoidanceJob"/> continues it.
/// </summary>
public enum AvoidanceState : byte
{
    Default = 0,

    /// <summary>It backs up, and <see cref="BackUpReason"/> says why.</summary>
    CyclicObstacleAvoidance = 1,

    /// <summary>It got stuck on its way round the obstacle, so it backs up and tries again.</summary>
    CollisionAvoidance = 2,

    /// <summary>It drives round the obstacle.</summary>
    ObstacleAvoidance = 3,

    /// <summary>It has passed the obstacle, and returns to its lane.</summary>
    ResumeToTarget = 4,

    /// <summary>It stands too close to the obstacle, so it backs up before it drives round it.</summary>
    ReverseClose = 5,

    /// <summary>It couldn't return to its lane, so it first drives a little farther.</summary>
    RetryStuckResume = 6,

    /// <summary>It has asked for a lane change.</summary>
    ChangeLane = 7,

    /// <summary>It changes to another lane, on which it clears the obstacle.</summary>
    WaitingForChange = 8,

    /// <summary>The obstacle is the player, who may soon drive on.</summary>
    WaitForPlayer = 9,

    /// <summary>It didn't get past on one side, so it tries the other.</summary>
    RecalcObstacle = 10,
}

/// <summary>Why a car backs up. The state <see cref="AvoidanceState.CyclicObstacleAvoidance"/> is the same for all reasons.</summary>
public enum BackUpReason : byte
{
    None,

    /// <summary>
    /// Cars wait for each other, and one of them can drive on if this one makes room. <see cref="OpenRings"/> chooses who does, and
    /// <see cref="Standoff"/> begins it.
    /// </summary>
    LetsOthersPass,

    /// <summary>It has hit another car, and they keep pushing against each other.</summary>
    HasHitCar,

    /// <summary>
    /// It gives throttle, but doesn't move (<see cref="StuckWatch.IsStuck"/>). In towns whose cars drive round obstacles by themselves,
    /// <see cref="AdvancedAvoidanceJob"/> notices it, and <see cref="TrafficSceneCollisionSystem"/> in others.
    /// </summary>
    GetsNowhere,

    /// <summary>Its driver can't reach the parking place, and gives it up.</summary>
    ParksElsewhere,

    /// <summary>It stands too close before something in its lane to drive round it, or a car before it does.</summary>
    NeedsRoomToTurn,
}

[Flags]
public enum AvoidanceFlags : byte
{
    None = 0,
    ChangeFailed = 1,
    WaitedForPlayer = 2,
    NextPath = 4,
    LeftAvoidance = 8,

    /// <summary>The car had no room to back up, so it drives round the obstacle from where it stands.</summary>
    HasNoRoomBehind = 16,

    /// <summary>The car has swung out, and drives straight on past the obstacle.</summary>
    IsBesideObstacle = 32,
}

/// <summary>Sends a car to a point off the road graph. Removed when the car is to follow its path again.</summary>
public struct TrafficCustomDestinationComponent
{
    public Vector3 Destination;
    public DestinationState DestinationState;
    public float AchieveDistance;
    public float CustomDuration;
    public float DisableTimestamp;
    public float CustomSpeedLimit;
    public DestinationStateFlags Flags;
    public VehicleBoundsPoint VehicleBoundsPoint;

    public readonly bool Passed => DestinationState is DestinationState.Achieved or DestinationState.Expired;
    public readonly bool CustomProcess => (Flags & DestinationStateFlags.CustomProcess) != 0;
    public readonly bool ReverseMovement => (Flags & DestinationStateFlags.ReverseMovement) != 0;
    public readonly bool Idle => (Flags & DestinationStateFlags.Idle) != 0;
}

public enum DestinationState
{
    Default = 0,
    WaitingForAchieve = 1,
    Achieved = 2,
    Expired = 3,
}

[Flags]
public enum DestinationStateFlags : byte
{
    Default = 0,
    CustomProcess = 1,
    ReverseMovement = 2,
    Idle = 4,
}

public enum VehicleBoundsPoint : byte
{
    SourcePosition = 0,
    ForwardPoint = 1,
    BackwardPoint = 2,
}

/// <summary>A car's last collision.</summary>
public struct CarCollisionComponent
{
    public float CollisionTime;
    public float LastCollisionEventTime;
    public float LastIdleTime;
    public float LastCalculation;
    public Entity LastCollisionEntity;
    public TrafficCollisionDirectionType SourceCollisionDirectionType;
    public TrafficCollisionDirectionType TargetCollisionDirectionType;

    /// <summary>Time since which collisions have kept the car standing, with whatever it has touched; 0 while it drives.</summary>
    public float StandsSince;

    public readonly bool HasCollision => LastCollisionEntity != Entity.Null;
    public readonly float CollisionDuration => LastCollisionEventTime - CollisionTime;
}

public enum TrafficCollisionDirectionType : byte
{
    None = 0,
    Left = 1,
    Front = 2,
    Right = 3,
    Back = 4,
}
