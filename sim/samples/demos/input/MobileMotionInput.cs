namespace Streethaul.Sim.Samples.Demos;

/// <summary>Moves with the left stick and aims with the right one.</summary>
public class MobileMotionInput(InputManager inputManager) : IMotionInput
{
    public Vector3 MovementInput => inputManager.leftJoystick.MoveVector;

    /// <summary>A direction, not a place.</summary>
    public Vector3 FireInput => inputManager.rightJoystick.MoveVector;
}
