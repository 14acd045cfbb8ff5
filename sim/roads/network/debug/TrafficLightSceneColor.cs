namespace Streethaul.Sim.Roads;

/// <summary>The colour that stands for a light's state in debug drawings.</summary>
public static class TrafficLightSceneColor
{
    static readonly Color orange = new(1, 140 / 255f, 0);
    static readonly Color yellow = new(1, 235 / 255f, 4 / 255f);

    /// <summary>Transparent for a light that shows nothing.</summary>
    public static Color StateToColor(LightState state) => state switch
    {
        LightState.RedYellow => orange,
        LightState.Green => Color.Green,
        LightState.Yellow => yellow,
        LightState.Red => Color.Red,
        _ => Color.Clear,
    };
}
