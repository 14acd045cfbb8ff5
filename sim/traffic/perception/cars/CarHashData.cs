namespace Streethaul.Sim.Traffic;

/// <summary>
/// One car as the others see it. Everything that a check wants to know of another car is in here, so that it has to look nowhere else.
/// </summary>
public struct CarHashData
{
    public Entity Entity;

    /// <summary>The towing car if this is a trailer, else the car itself.</summary>
    public Entity MainEntity;
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 Forward;
    public BoundsComponent Bounds;

    /// <summary>The end of its path, or where it joins the lane that it changes to.</summary>
    public Vector3 Destination;
    public int CurrentNodeIndex;
    public int DestinationNodeIndex;
    public int PathIndex;
    public int NextPathIndex;
    public int LocalPathNodeIndex;
    public int Priority;

    /// <summary>Metres a second, negative when it moves backwards.</summary>
    public float Speed;
    public float DistanceToEnd;
    public float DistanceToWaypoint;

    /// <summary>What held the car in the frame before.</summary>
    public Entity ObstacleEntity;
    public Entity RayObstacleEntity;

    /// <summary>How many metres before a crossing it has to know whether it may go on. Known only of the car that looks around.</summary>
    public float StoppingDistance;

    // How closely its driver follows others. Known only of the car that looks around.
    public float TailgateRate;
    public float ApproachDistanceRate;
    public float ApproachDistanceRateSoft;
    public State States;

    public readonly Entity CurrentObstacleEntity => ObstacleEntity != Entity.Null ? ObstacleEntity : RayObstacleEntity;
    public readonly Vector3 ForwardPoint => Position + Forward * Bounds.Extents.Z;
    public readonly Vector3 BackwardPoint => Position - Forward * Bounds.Extents.Z;
}

[Flags]
public enum State : ushort
{
    None = 0,
    IsIdle = 1,

    /// <summary>Only in the entry that a car has on the lane it changes to.</summary>
    ChangingLane = 2,
    HasObstacle = 4,
    HasCalculatedObstacle = 8,
    InRangeOfSemaphore = 16,
    AtTrafficArea = 32,
    ParkingCar = 64,

    /// <summary>Also where there is no light.</summary>
    TargetLightIsGreen = 128,
    IsTrailer = 256,
    HasTrailer = 512,

    /// <summary>Stands only because another car goes first.</summary>
    GivesWay = 1024,
}

public static class CarHashDataExtension
{
    public static bool HasState(this in CarHashData car, State mask) => (car.States & mask) != 0;
}
