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

/// <summary>Which lamps are on in each state, for lamps in the scene and for lamps that are entities.</summary>
public static class TrafficLampUtils
{
    /// <summary>Where there is no yellow lamp, the red one is used instead.</summary>
    public static TrafficLamps LampsOf(LightState state, bool hasYellowLight) => state switch
    {
        LightState.Green => TrafficLamps.Green,
        LightState.Red => TrafficLamps.Red,
        _ when !hasYellowLight => TrafficLamps.Red,
        LightState.Yellow => TrafficLamps.Yellow,
        LightState.RedYellow => TrafficLamps.Red | TrafficLamps.Yellow,
        _ => TrafficLamps.None,
    };

    /// <summary>The lamps to switch off when the state ends. Before the first state, any lamp may be on.</summary>
    public static TrafficLamps LampsAfter(LightState state, bool hasYellowLight) =>
        state == LightState.Uninitialized ? TrafficLamps.All : LampsOf(state, hasYellowLight);
}
