namespace Streethaul.Sim.Traffic;

/// <summary>
/// The distances of <see cref="TrafficDestinationConfig"/>, in metres, for vehicles with their own values, such as long ones.
/// </summary>
public record struct TrafficDestinationSharedConfig
{
    public float MinDistanceToTarget;
    public float MinDistanceToPathPointTarget;
    public float MinDistanceToNewLight;
    public float MaxDistanceFromPreviousLightSQ;
    public float MinDistanceToTargetRouteNode;
    public float MinDistanceToTargetRailRouteNode;

    /// <summary>Always true, because only vehicles with their own distances have this component.</summary>
    public bool Unique;
}
