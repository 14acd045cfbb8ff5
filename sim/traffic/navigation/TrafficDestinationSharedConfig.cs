namespace Streethaul.Sim.Traffic;

/// <summary>
/// The distances of <see cref="TrafficDestinationConfig"/> for vehicles that bring their own, such as long ones. In metres.
/// </summary>
public record struct TrafficDestinationSharedConfig
{
    public float MinDistanceToTarget;
    public float MinDistanceToPathPointTarget;
    public float MinDistanceToNewLight;
    public float MaxDistanceFromPreviousLightSQ;
    public float MinDistanceToTargetRouteNode;
    public float MinDistanceToTargetRailRouteNode;

    /// <summary>Set on every vehicle whose template brings these distances.</summary>
    public bool Unique;
}
