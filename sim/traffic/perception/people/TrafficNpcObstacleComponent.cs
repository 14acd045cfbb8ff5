namespace Streethaul.Sim.Traffic;

/// <summary>Whether a pedestrian blocks the car. Written by <see cref="TrafficNpcCalculateObstacleSystem"/>.</summary>
public struct TrafficNpcObstacleComponent
{
    public bool HasObstacle;

    /// <summary>Metres ahead of the car's pivot at which the checked area starts.</summary>
    public float Offset;
}
