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

    /// <summary>Set on vehicles whose template has its own distances.</summary>
    public bool Unique;
}
