namespace Streethaul.Driving;

/// <summary>A gamepad of the autopilot's own: it drives through the same actions as any player.</summary>
sealed class PilotStick(InputSystem input)
{
    public const int Number = 1000;

    readonly float[] axes = new float[Enum.GetValues<GamepadAxis>().Length];

    /// <summary>From -1 to 1, with the dead zone undone.</summary>
    public void Set(GamepadAxis axis, float value)
    {
        value = Math.Clamp(value, -1, 1);
        if (value != 0) value = MathF.CopySign(InputSource.DeadZone + MathF.Abs(value) * (1 - InputSource.DeadZone), value);
        if (MathF.Abs(axes[(int)axis] - value) < 0.004f) return;
        axes[(int)axis] = value;
        input.Post(InputEvent.Axis(Number, axis, value));
    }

    public void Press(GamepadButton button)
    {
        input.Post(InputEvent.ButtonDown(Number, button));
        input.Post(InputEvent.ButtonUp(Number, button));
    }

    public void PutAway()
    {
        Array.Clear(axes);
        input.Post(InputEvent.GamepadRemoved(Number));
    }
}
