namespace Streethaul.Engine;

/// <summary>One way to give an action a value: a key, a button, a stick.</summary>
public abstract record InputSource
{
    /// <summary>Below this a stick counts as let go: worn and smoothed sticks never come back to exactly 0.</summary>
    public const float DeadZone = 0.125f;

    /// <summary>Keys and buttons are either 0 or full; an action may soften them.</summary>
    public virtual bool IsDigital => true;

    public abstract float Read(InputSystem input);

    public static float WithDeadZone(float value) =>
        MathF.Abs(value) <= DeadZone ? 0 : (value - MathF.CopySign(DeadZone, value)) / (1 - DeadZone);
}

public sealed record KeySource(Key Key, float Value = 1) : InputSource
{
    public override float Read(InputSystem input) => input.IsDown(Key) ? Value : 0;
}

public sealed record ButtonSource(GamepadButton Button, float Value = 1) : InputSource
{
    public override float Read(InputSystem input)
    {
        foreach (var gamepad in input.Gamepads)
            if (gamepad.IsDown(Button))
                return Value;
        return 0;
    }
}

/// <summary>
/// The farthest stick or trigger of all real gamepads, or of the software one. Turned by <paramref name="Factor"/>;
/// with <paramref name="OnlyPositive"/> the other half counts as 0.
/// </summary>
public sealed record AxisSource(GamepadAxis Axis, float Factor = 1, bool OnlyPositive = false, bool OfSoftware = false) : InputSource
{
    public override bool IsDigital => false;

    public override float Read(InputSystem input)
    {
        var farthest = 0f;
        foreach (var gamepad in input.Gamepads)
            if (gamepad.IsSoftware == OfSoftware)
                farthest = InputAction.Stronger(farthest, gamepad[Axis]);
        var value = WithDeadZone(farthest) * Factor;
        return OnlyPositive ? MathF.Max(0, value) : value;
    }
}
