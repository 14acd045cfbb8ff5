namespace Streethaul.Sim.Traffic;

/// <summary>Whether somebody on foot is in the car's way.</summary>
public struct TrafficNpcObstacleComponent
{
    public bool HasObstacle;

    /// <summary>Metres ahead of the car's pivot at which it starts to look.</summary>
    public float Offset;
}
