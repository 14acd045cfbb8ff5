namespace Streethaul.Sim.Samples;

/// <summary>No input, for example because the scene's own code moves the character.</summary>
public sealed class EmptyInput : IMotionInput
{
    public Vector3 MovementInput => Vector3.Zero;
    public Vector3 FireInput => Vector3.Zero;
}

public sealed class EmptyCarInput : ICarMotionInput
{
    public Vector2 GetMovementInput(Vector3 forward) => Vector2.Zero;
    public Vector3 FireInput => Vector3.Zero;
    public bool Brake => false;
}

/// <summary>
/// Keyboard input relative to the picture: the key for "up" always moves the character towards the upper edge of the picture.
/// </summary>
public sealed class TopDownPCMotionInput(Camera mainCamera) : PcMotionInput(mainCamera)
{
    /// <summary>Two keys together move the character diagonally, at the same speed as one key.</summary>
    public override Vector3 MovementInput
    {
        get
        {
            var direction = base.MovementInput;
            return Vector3.Transform(direction / MathF.Max(direction.Length(), 1), mainCamera.Heading());
        }
    }
}

public sealed class TopDownPCCarMotionInput(Camera mainCamera) : PcCarMotionInputBase
{
    public override Vector3 FireInput => mainCamera.GroundUnderPressedMouse();
}
