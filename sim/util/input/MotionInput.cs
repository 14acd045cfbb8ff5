namespace Streethaul.Sim;

/// <summary>The input of a player who walks or flies.</summary>
public interface IMotionInput
{
    /// <summary>The direction of movement. For cameras, x is to the right and z forward. For characters, x is east and z north.</summary>
    Vector3 MovementInput { get; }

    /// <summary>
    /// The point on the ground at which the player aims, or the direction in which he pushes a stick; zero if he doesn't aim.
    /// </summary>
    Vector3 FireInput { get; }
}

/// <summary>The input of a player who drives.</summary>
public interface ICarMotionInput
{
    /// <summary>x is the steering, y the throttle.</summary>
    Vector2 GetMovementInput(Vector3 forward);
    Vector3 FireInput { get; }
    bool Brake { get; }
}

/// <summary>Reads the keyboard or the left stick of a gamepad, and the mouse.</summary>
public class PcMotionInput(Camera mainCamera) : IMotionInput
{
    protected readonly Camera mainCamera = mainCamera;

    public virtual Vector3 MovementInput =>
        new(InputExtension.GetAxis(InputAxes.Horizontal), 0, InputExtension.GetAxis(InputAxes.Vertical));

    /// <summary>The point on the ground under the mouse, while its button is pressed.</summary>
    public virtual Vector3 FireInput => mainCamera.GroundUnderPressedMouse();
}

/// <summary>Reads the input for driving. Derived classes decide how the player aims.</summary>
public abstract class PcCarMotionInputBase : ICarMotionInput
{
    public virtual bool Brake => InputExtension.GetKey(Key.Space);

    public virtual Vector2 GetMovementInput(Vector3 forward) =>
        new(InputExtension.GetAxis(InputAxes.Horizontal), InputExtension.GetAxis(InputAxes.Vertical));

    public abstract Vector3 FireInput { get; }
}
