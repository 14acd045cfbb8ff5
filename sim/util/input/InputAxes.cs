namespace Streethaul.Sim;

/// <summary>The keys and gamepad axes that move a player sideways and forward.</summary>
public static class InputAxes
{
    public const string Horizontal = "Horizontal", Vertical = "Vertical";

    static readonly Dictionary<string, InputSource[]> sources = new()
    {
        [Horizontal] = [new AxisSource(GamepadAxis.LeftX), new KeySource(Key.A, -1), new KeySource(Key.D)],
        [Vertical] = [new AxisSource(GamepadAxis.LeftY), new KeySource(Key.S, -1), new KeySource(Key.W)],
    };

    /// <summary>Returns a value from -1 to 1. Opposite keys cancel each other.</summary>
    public static float Read(string axis, InputSystem input) => Math.Clamp(sources[axis].Sum(source => source.Read(input)), -1, 1);
}
