namespace Streethaul.Sim.Samples;

/// <summary>For whoever is moved by something else.</summary>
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

/// <summary>Up is up in the picture, wherever the character looks.</summary>
public sealed class TopDownPCMotionInput(Camera mainCamera) : PcMotionInput(mainCamera)
{
    /// <summary>Two keys at once lead him between their ways, no faster than one.</summary>
    public override Vector3 MovementInput
    {
        get
        {
            var wanted = base.MovementInput;
            return Vector3.Transform(wanted / MathF.Max(wanted.Length(), 1), mainCamera.Heading());
        }
    }
}

public sealed class TopDownPCCarMotionInput(Camera mainCamera) : PcCarMotionInputBase
{
    public override Vector3 FireInput => mainCamera.GroundUnderPressedMouse();
}
