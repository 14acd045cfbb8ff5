namespace Streethaul.Sim;

/// <summary>What moves a player to the side and ahead: keys and sticks.</summary>
public static class InputAxes
{
    public const string Horizontal = "Horizontal", Vertical = "Vertical";

    static readonly Dictionary<string, InputSource[]> sources = new()
    {
        [Horizontal] = [new AxisSource(GamepadAxis.LeftX), new KeySource(Key.A, -1), new KeySource(Key.D)],
        [Vertical] = [new AxisSource(GamepadAxis.LeftY), new KeySource(Key.S, -1), new KeySource(Key.W)],
    };

    /// <summary>From -1 to 1. Keys that work against each other cancel out.</summary>
    public static float Read(string axis, InputSystem input) => Math.Clamp(sources[axis].Sum(source => source.Read(input)), -1, 1);
}
