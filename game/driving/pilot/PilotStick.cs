namespace Streethaul.Driving;

/// <summary>A gamepad of the autopilot's own: it drives through the same actions as any player.</summary>
sealed class PilotStick(InputSystem input)
{
    /// <summary>Below 0, since the player doesn't hold this gamepad: the screen goes on naming the player's own keys.</summary>
    const int Number = InputSystem.SoftwareGamepad - 1;

    GamepadButton? tapped;
    readonly float[] axes = new float[Enum.GetValues<GamepadAxis>().Length];

    /// <summary>From -1 to 1, with the dead zone undone.</summary>
    public void Set(GamepadAxis axis, float value)
    {
        value = Math.Clamp(value, -1, 1);
        if (value != 0)
            value = MathF.CopySign(InputSource.DeadZone + MathF.Abs(value) * (1 - InputSource.DeadZone), value);
        if (MathF.Abs(axes[(int)axis] - value) < 0.004f)
            return;
        axes[(int)axis] = value;
        input.Post(InputEvent.Axis(Number, axis, value));
    }

    /// <summary>Taps the button once in two frames, as long as it is wanted.</summary>
    public void Tap(GamepadButton button, bool isWanted)
    {
        var isDown = tapped == button;
        if (isDown)
            input.Post(InputEvent.ButtonUp(Number, button));
        else if (isWanted)
            input.Post(InputEvent.ButtonDown(Number, button));
        if (isDown || isWanted)
            tapped = isDown ? null : button;
    }

    public void PutAway()
    {
        Array.Clear(axes);
        input.Post(InputEvent.GamepadRemoved(Number));
    }
}
