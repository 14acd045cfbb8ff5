namespace Streethaul.Sim.Samples.Demos;

/// <summary>Moves an on-screen joystick by a gamepad's stick, unless a finger or the mouse holds it.</summary>
public class GamepadJoystickInput : SceneComponent
{
    public JoystickBase joystick = null!;
    public bool isRight;

    bool isPushed;

    /// <summary>Runs before the joystick is read.</summary>
    public override int Order => -1;

    protected override void EachFrame()
    {
        Vector2 push = new(Read(isRight ? GamepadAxis.RightX : GamepadAxis.LeftX), Read(isRight ? GamepadAxis.RightY : GamepadAxis.LeftY));
        if (joystick.IsHeld || push == Vector2.Zero && !isPushed)
            return;
        isPushed = push != Vector2.Zero;
        joystick.Tilt(push);
    }

    float Read(GamepadAxis axis) => new AxisSource(axis).Read(Host.Input);
}
