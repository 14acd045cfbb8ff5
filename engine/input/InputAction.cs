namespace Streethaul.Engine;

/// <summary>
/// Calculates an action's value from the values of its sources: keys and buttons (digital), and sticks and triggers (analog).
/// </summary>
public delegate float InputShape(float digital, float analog, float seconds);

/// <summary>
/// Something that the player can do, with a value from -1 to 1. If several of its sources are used, the strongest counts, and opposite keys
/// cancel each other out.
/// </summary>
public sealed class InputAction(string name, params InputSource[] sources)
{
    public string Name => name;
    public float Value { get; private set; }

    /// <summary>Calculates the value. If it is null, the stronger one of digital and analog counts.</summary>
    public InputShape? Shape { get; init; }

    public static float Stronger(float a, float b) => MathF.Abs(b) > MathF.Abs(a) ? b : a;

    internal void Update(InputSystem input, float seconds)
    {
        float forward = 0, backward = 0, analog = 0;
        foreach (var source in sources)
        {
            var value = source.Read(input);
            if (!source.IsDigital)
                analog = Stronger(analog, value);
            else if (value > 0)
                forward = MathF.Max(forward, value);
            else
                backward = MathF.Min(backward, value);
        }
        var digital = forward + backward;
        Value = Shape is null ? Stronger(digital, analog) : Shape(digital, analog, seconds);
    }

    internal void Release() => Value = 0;
}
