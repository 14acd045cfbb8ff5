namespace Streethaul.Sim.Samples.Demos;

/// <summary>The input of the on-screen joysticks: the left one moves, the right one aims.</summary>
public class MobileMotionInput(InputManager inputManager) : IMotionInput
{
    public Vector3 MovementInput => inputManager.leftJoystick.MoveVector;

    /// <summary>A direction. The mouse's input gives the position of the target instead.</summary>
    public Vector3 FireInput => inputManager.rightJoystick.MoveVector;
}
