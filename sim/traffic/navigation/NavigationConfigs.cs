namespace Streethaul.Sim.Traffic;

/// <summary>At which distances, in metres, vehicles count as arrived, and what they do when they have lost their path.</summary>
public sealed record TrafficDestinationConfig
{
    public float MinDistanceToTarget { get; init; } = 3.2f;
    public float MinDistanceToPathPointTarget { get; init; } = 2;

    /// <summary>
    /// From this distance on, a vehicle treats the node ahead as its current one, obeys its light and requests the next node.
    /// </summary>
    public float MinDistanceToNewLight { get; init; } = 6.5f;
    public float MaxDistanceFromPreviousLightSQ { get; init; } = 3.5f * 3.5f;
    public float MinDistanceToTargetRouteNode { get; init; } = 2;
    public float MinDistanceToTargetRailRouteNode { get; init; } = 0.8f;
    public float RandomLateralOffset { get; init; } = 0.5f;
    public bool HighSpeedRouteNodeCalc { get; init; }
    public float HighSpeedRouteNodeMult { get; init; } = 2;
    public OutOfPathResolveMethod OutOfPathMethod { get; init; } = OutOfPathResolveMethod.Disabled;
    public float MinDistanceToOutOfPath { get; init; } = 2.5f;
    public float MaxDistanceToOutOfPath { get; init; } = 7;
    public NoDestinationReactType NoDestinationReact { get; init; } = NoDestinationReactType.Idle;
}

public struct TrafficDestinationConfigReference
{
    public TrafficDestinationConfig Config;
}

public enum OutOfPathResolveMethod
{
    Disabled = 0,
    SwitchNode = 1,
    Backward = 2,
    Cull = 3,
}

public enum NoDestinationReactType
{
    /// <summary>The vehicle stands until it finds a node.</summary>
    Idle = 0,
    DestroyVehicle = 1,
}
