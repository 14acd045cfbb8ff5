namespace Streethaul.Driving;

/// <summary>A virtual gamepad for the autopilot, so that it drives through the same actions as a player.</summary>
sealed class PilotGamepad(InputSystem input)
{
    /// <summary>Negative, because the player doesn't hold this gamepad: the screen must go on showing the player's own keys.</summary>
    const int Number = InputSystem.SoftwareGamepad - 1;

    GamepadButton? tapped;
    readonly float[] axes = new float[Enum.GetValues<GamepadAxis>().Length];

    /// <summary>Sets an axis to a value from -1 to 1, and makes up for the dead zone.</summary>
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

    /// <summary>Presses the button in one frame and releases it in the next, again and again as long as that is wanted.</summary>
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

    public void Remove()
    {
        Array.Clear(axes);
        input.Post(InputEvent.GamepadRemoved(Number));
    }
}
