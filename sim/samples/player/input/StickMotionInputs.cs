using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>The left stick moves the character relative to the picture, the right one aims.</summary>
public sealed class TopDownMobileMotionInput(InputManager inputManager, Camera mainCamera) : IMotionInput
{
    public Vector3 MovementInput => Vector3.Transform(inputManager.GetMove(0), mainCamera.Heading());
    public Vector3 FireInput => inputManager.GetMove(1);
}

/// <summary>
/// The left stick points in the direction in which the car has to go. If that direction lies behind the car, it reverses.
/// </summary>
public sealed class TopDownMobileCarMotionInput(InputManager inputManager, Camera mainCamera) : ICarMotionInput
{
    const float MAX_ROTATE_ANGLE = 90;
    const float MAX_JOYSTICK_FORWARD_ANGLE = 100;

    public Vector3 FireInput => inputManager.GetMove(1);
    public bool Brake => false;

    public Vector2 GetMovementInput(Vector3 forward)
    {
        var direction = Vector3.Transform(inputManager.GetMove(0), mainCamera.Heading());
        var throttle = direction.Length();
        var angle = Angles.Turn(forward, direction);
        if (MathF.Abs(angle) >= MAX_JOYSTICK_FORWARD_ANGLE)
        {
            angle = -Angles.Turn(-forward, direction);
            throttle = -throttle;
        }
        return new(Math.Clamp(angle, -MAX_ROTATE_ANGLE, MAX_ROTATE_ANGLE) / MAX_ROTATE_ANGLE, throttle);
    }
}
