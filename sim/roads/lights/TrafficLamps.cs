namespace Streethaul.Sim.Roads;

[Flags]
public enum TrafficLamps
{
    None = 0,
    Red = 1,
    Yellow = 2,
    Green = 4,
    All = Red | Yellow | Green,
}

/// <summary>Which lamps a state lights, for lamps in the scene and lamps that are entities.</summary>
public static class TrafficLampUtils
{
    /// <summary>Red stands in where a yellow lamp is missing.</summary>
    public static TrafficLamps LampsOf(LightState state, bool hasYellowLight) => state switch
    {
        LightState.Green => TrafficLamps.Green,
        LightState.Red => TrafficLamps.Red,
        _ when !hasYellowLight => TrafficLamps.Red,
        LightState.Yellow => TrafficLamps.Yellow,
        LightState.RedYellow => TrafficLamps.Red | TrafficLamps.Yellow,
        _ => TrafficLamps.None,
    };

    /// <summary>What goes out when the state ends. Nobody knows what was lit before the first one.</summary>
    public static TrafficLamps LampsAfter(LightState state, bool hasYellowLight) =>
        state == LightState.Uninitialized ? TrafficLamps.All : LampsOf(state, hasYellowLight);
}
