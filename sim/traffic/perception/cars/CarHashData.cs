using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// One car as other cars see it. PERF: it has all that a check needs to know of another car, so that no component has to be read.
/// </summary>
public struct CarHashData
{
    public Entity Entity;

    /// <summary>The vehicle to which this belongs: the towing car of a trailer, the whole of a long vehicle, else the car itself.</summary>
    public Entity MainEntity;
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 Forward;
    public BoundsComponent Bounds;

    /// <summary>The end of the car's path, or the place where it joins the lane to which it changes.</summary>
    public Vector3 Destination;

    /// <summary>Index of the entity of the node at which the car is; 0 or less for none.</summary>
    public int CurrentNodeIndex;

    /// <summary>Index of the entity of the node at the end of the car's path.</summary>
    public int DestinationNodeIndex;

    public int PathIndex;
    public int NextPathIndex;
    public int LocalPathNodeIndex;
    public int Priority;

    /// <summary>Metres per second, negative when the car moves backwards.</summary>
    public float Speed;
    public float DistanceToEnd;
    public float DistanceToWaypoint;

    /// <summary>The obstacle that held the car up in the last frame.</summary>
    public Entity ObstacleEntity;
    public Entity RayObstacleEntity;

    /// <summary>Metres before an intersection at which the car decides whether it drives on. Set only for the checking car.</summary>
    public float StoppingDistance;

    // The next three fields tell how closely the driver follows other cars. They are set only for the car that checks others.

    /// <summary>Factor of <see cref="TrafficObstacleConfig.MaxDistanceToObstacle"/>.</summary>
    public float TailgateRate;

    /// <summary>Factor of <see cref="TrafficObstacleConfig.MinDistanceToStartApproach"/>.</summary>
    public float ApproachDistanceRate;

    /// <summary>Factor of <see cref="TrafficObstacleConfig.MinDistanceToStartApproachSoft"/>.</summary>
    public float ApproachDistanceRateSoft;
    public State States;

    /// <summary>Writes on which path the car is, and how far it still has to drive there.</summary>
    internal void SetCourse(in TrafficPathComponent path, in TrafficDestinationComponent destination)
    {
        Destination = destination.Destination;
        PathIndex = path.CurrentGlobalPathIndex;
        LocalPathNodeIndex = path.LocalPathNodeIndex;
        Priority = path.Priority;
        DistanceToEnd = destination.DistanceToEndOfPath;
        DistanceToWaypoint = destination.DistanceToWaypoint;
    }

    /// <inheritdoc cref="SpeedComponent.StandsBelow"/>
    internal readonly bool Stands => MathF.Abs(Speed) < SpeedComponent.StandsBelow;

    public readonly Entity CurrentObstacleEntity => ObstacleEntity != Entity.Null ? ObstacleEntity : RayObstacleEntity;
    public readonly Vector3 ForwardPoint => Position + Forward * Bounds.Extents.Z;
    public readonly Vector3 BackwardPoint => Position - Forward * Bounds.Extents.Z;
}

[Flags]
public enum State : ushort
{
    None = 0,
    IsIdle = 1,

    /// <summary>Set only in the entry that a car has on the lane to which it changes.</summary>
    ChangingLane = 2,
    HasObstacle = 4,
    HasCalculatedObstacle = 8,
    InRangeOfSemaphore = 16,
    AtTrafficArea = 32,
    ParkingCar = 64,

    /// <summary>Also set where there is no light.</summary>
    TargetLightIsGreen = 128,
    IsTrailer = 256,
    HasTrailer = 512,

    /// <summary>The car stands only because another car goes first.</summary>
    GivesWay = 1024,

    /// <summary>The car backs up, or waits until it can.</summary>
    BacksUp = 2048,

    /// <summary>The car stands before a junction because there is no room for it on the other side.</summary>
    WaitsForRoom = 4096,

    /// <summary>This is a <see cref="TrafficGuestComponent"/>: the player's truck, or ground that is kept free for a vehicle.</summary>
    IsGuest = 8192,

    /// <summary>Nothing stands here: cars keep this ground free for a vehicle that will need it.</summary>
    IsKeptFree = 16384,

    /// <summary>The car stands until it can change to another lane.</summary>
    WaitsForLane = 32768,
}

public static class CarHashDataExtension
{
    public static bool HasState(this in CarHashData car, State mask) => (car.States & mask) != 0;
}
