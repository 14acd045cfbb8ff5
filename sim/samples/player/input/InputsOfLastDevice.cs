namespace Streethaul.Sim.Samples;

/// <summary>Moves the character by the device that the player used last: sticks, or keyboard and mouse.</summary>
public sealed class MotionInputOfLastDevice(InputSystem devices, IMotionInput sticks, IMotionInput keys) : IMotionInput
{
    IMotionInput Used => devices.IsOnSticks ? sticks : keys;

    public Vector3 MovementInput => Used.MovementInput;
    public Vector3 FireInput => Used.FireInput;
}

/// <summary>Drives the player's car by the device that he used last.</summary>
public sealed class CarInputOfLastDevice(InputSystem devices, ICarMotionInput sticks, ICarMotionInput keys) : ICarMotionInput
{
    ICarMotionInput Used => devices.IsOnSticks ? sticks : keys;

    public Vector3 FireInput => Used.FireInput;
    public bool Brake => Used.Brake;

    public Vector2 GetMovementInput(Vector3 forward) => Used.GetMovementInput(forward);
}

/// <summary>Aims by the device that the player used last.</summary>
public sealed class AimOfLastDevice(InputSystem devices, IShootTargetProvider sticks, IShootTargetProvider mouse) : IShootTargetProvider
{
    IShootTargetProvider Used => devices.IsOnSticks ? sticks : mouse;

    public bool HasTarget => Used.HasTarget;

    public Vector3 GetTarget() => Used.GetTarget();

    public bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection) =>
        Used.GetShootDirection(sourcePosition, out shotDirection);
}
