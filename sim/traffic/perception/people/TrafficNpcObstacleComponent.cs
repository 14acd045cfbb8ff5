namespace Streethaul.Sim.Traffic;

/// <summary>Whether a pedestrian blocks the car, and for how long. Written by <see cref="TrafficNpcCalculateObstacleSystem"/>.</summary>
public struct TrafficNpcObstacleComponent
{
    public bool HasObstacle;

    /// <summary>Metres ahead of the car's pivot at which the checked area starts.</summary>
    public float Offset;

    /// <summary>
    /// Seconds for which people have kept the vehicle waiting. Falls while it could drive on, and is 0 as soon as it does.
    /// </summary>
    public float Waited;

    /// <summary>For a vehicle that a player drives. He may wait farther away from people than other drivers do.</summary>
    public static TrafficNpcObstacleComponent OfPlayer => new() { Offset = 8 };
}
