namespace Streethaul.Engine;

/// <summary>A device's control that gives an action its value: a key, a button, a stick.</summary>
public abstract record InputSource
{
    /// <summary>A stick with a smaller value counts as released, since worn sticks never return to exactly 0.</summary>
    public const float DeadZone = 0.125f;

    /// <summary>Whether the source is either 0 or at its full value, as keys and buttons are.</summary>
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
/// A stick or trigger. Of several gamepads, the one that is moved farthest counts. With <paramref name="OfSoftware"/> only the one that the
/// touch areas move is read, otherwise all others. The value is multiplied by <paramref name="Factor"/>; with <paramref
/// name="OnlyPositive"/>, negative values count as 0.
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
