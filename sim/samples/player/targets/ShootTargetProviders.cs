namespace Streethaul.Sim.Samples;

/// <summary>The input that determines where the player aims.</summary>
public enum ShootDirectionSource
{
    Joystick = 0,

    /// <summary>The player points with a stick, and the crosshair locks on to a target near this direction.</summary>
    CrossHair = 1,
    Mouse = 2,
}

/// <summary>The possible values of <see cref="ShootDirectionSource"/> for players without a mouse.</summary>
public enum MobileShootDirectionSource
{
    Joystick = 0,
    CrossHair = 1,
}

/// <summary>Tells an armed character where to shoot.</summary>
public interface IShootTargetProvider
{
    bool HasTarget { get; }
    Vector3 GetTarget();

    /// <summary>Returns false and a direction of zero if there is no target.</summary>
    bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection);
}

/// <summary>Base of the providers that aim directly at a target.</summary>
public abstract class ShootTargetProviderBase : IShootTargetProvider
{
    /// <summary>Offset from the target's position to the point at which the character aims.</summary>
    public Vector3 TargetOffset { get; set; } = new(0, 0.1f, 0);

    public abstract bool HasTarget { get; }

    public virtual bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection)
    {
        shotDirection = HasTarget ? DirectionTo(GetTarget(), sourcePosition) : Vector3.Zero;
        return HasTarget;
    }

    public abstract Vector3 GetTarget();

    protected Vector3 DirectionTo(Vector3 target, Vector3 sourcePosition) => (target + TargetOffset - sourcePosition).Normalized();
}

/// <summary>Used for characters that don't shoot.</summary>
public sealed class EmptyTargetProvider : IShootTargetProvider
{
    public bool HasTarget => false;
    public Vector3 GetTarget() => Vector3.Zero;

    public bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection)
    {
        shotDirection = Vector3.Zero;
        return false;
    }
}

/// <summary>The character shoots in the direction of the stick, relative to the picture.</summary>
public sealed class JoystickTargetProvider(IMotionInput input, Camera camera, CrossHair crossHair) : IShootTargetProvider
{
    public bool HasTarget => !input.FireInput.IsZero();
    public Vector3 GetTarget() => crossHair.Transform.Position;

    public bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection)
    {
        var shoots = HasTarget;
        shotDirection = shoots ? Vector3.Transform(input.FireInput, camera.Heading()) : Vector3.Zero;
        return shoots;
    }
}

/// <summary>While the mouse button is held, the character shoots at the point on the ground under the mouse.</summary>
public sealed class PlayerShootMouseTargetProvider(Camera mainCamera) : ShootTargetProviderBase
{
    /// <summary>The last point under the mouse. It is kept when the button is released.</summary>
    Vector3 worldPosition;

    public override bool HasTarget => !worldPosition.IsZero();

    public override bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection)
    {
        var target = GetTarget();
        var shoots = !target.IsZero();
        shotDirection = shoots ? DirectionTo(target, sourcePosition) : Vector3.Zero;
        return shoots;
    }

    public override Vector3 GetTarget()
    {
        if (!InputExtension.GetMouseButton(PointerButton.Left))
            return Vector3.Zero;
        return worldPosition = mainCamera.GroundUnderPressedMouse();
    }
}

/// <summary>Creates the provider for the player's input device, and the crosshair.</summary>
public sealed class PlayerTargetProvider : SceneComponent
{
    CrossHair? crossHair;

    public CrossHairCreator crossHairCreator = null!;

    public IShootTargetProvider? Create(IMotionInput input, Camera camera, ShootDirectionSource shootDirectionSource)
    {
        crossHair = crossHairCreator.Create();
        return shootDirectionSource switch
        {
            ShootDirectionSource.Joystick or ShootDirectionSource.CrossHair => new JoystickTargetProvider(input, camera, crossHair!),
            ShootDirectionSource.Mouse => new PlayerShootMouseTargetProvider(camera),
            _ => null,
        };
    }
}
