namespace Streethaul.Sim;

/// <summary>What a player who walks or flies wants.</summary>
public interface IMotionInput
{
    /// <summary>x to the right, z ahead.</summary>
    Vector3 MovementInput { get; }

    /// <summary>Where the player aims; zero for nowhere.</summary>
    Vector3 FireInput { get; }
}

/// <summary>What a player who drives wants.</summary>
public interface ICarMotionInput
{
    /// <summary>x steers, y is the throttle.</summary>
    Vector2 GetMovementInput(Vector3 forward);
    Vector3 FireInput { get; }
    bool Brake { get; }
}

/// <summary>Keyboard and mouse, or a gamepad.</summary>
public class PcMotionInput(Camera mainCamera) : IMotionInput
{
    protected readonly Camera mainCamera = mainCamera;

    public virtual Vector3 MovementInput =>
        new(InputExtension.GetAxis(InputAxes.Horizontal), 0, InputExtension.GetAxis(InputAxes.Vertical));

    /// <summary>The place on the ground under the mouse, while its button is held.</summary>
    public virtual Vector3 FireInput => mainCamera.GroundUnderPressedMouse();
}

/// <summary>Leaves it to the player's car how it aims.</summary>
public abstract class PcCarMotionInputBase : ICarMotionInput
{
    public virtual bool Brake => InputExtension.GetKey(Key.Space);

    public virtual Vector2 GetMovementInput(Vector3 forward) =>
        new(InputExtension.GetAxis(InputAxes.Horizontal), InputExtension.GetAxis(InputAxes.Vertical));

    public abstract Vector3 FireInput { get; }
}
