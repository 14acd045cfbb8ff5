using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>The traffic light that a car obeys. Written by <see cref="TrafficLightStateSystem"/>.</summary>
public struct TrafficLightDataComponent
{
    public Entity CurrentLightEntity;

    /// <summary>The node for which <see cref="CurrentLightEntity"/> was found.</summary>
    public Entity LastCurrentNode;

    /// <summary>The node at the end of the car's path.</summary>
    public Entity TargetNode;

    /// <summary>The path that the car takes from that node.</summary>
    public int NextPath;

    /// <summary>The light at that node for the car's next path. Null if there is none.</summary>
    public Entity LightOfTargetNode;

    /// <summary>The state of the light ahead, so that the car can slow down in time.</summary>
    public LightState LightStateOfTargetNode;

    /// <summary>
    /// Whether <see cref="LightStateOfTargetNode"/> belongs to the light at the end of the next path, because that path is short.
    /// </summary>
    public bool NextNodeState;
}

/// <summary>What a car's lamps show.</summary>
public record struct VehicleLightComponent
{
    public BlinkerState BlinkerState;
    public bool Reverse;
    public bool Braking;
    public bool EngineOn;
}

public enum BlinkerState
{
    None = 0,
    Left = 1,
    Right = 2,
}

/// <summary>Enabled when <see cref="VehicleLightComponent"/> has changed. The system that shows the lamps disables it.</summary>
public struct VehicleLightUpdateTag;
