namespace Streethaul.Sim.Samples;

/// <summary>From what the player's aim is taken.</summary>
public enum ShootDirectionSource
{
    Joystick = 0,

    /// <summary>The stick points, and the crosshair finds somebody near that line.</summary>
    CrossHair = 1,
    Mouse = 2,
}

/// <summary>The choice for players without a mouse.</summary>
public enum MobileShootDirectionSource
{
    Joystick = 0,
    CrossHair = 1,
}

/// <summary>Tells somebody with a gun where to shoot.</summary>
public interface IShootTargetProvider
{
    bool HasTarget { get; }
    Vector3 GetTarget();

    /// <summary>False, with a direction of zero, when there is nothing to shoot at.</summary>
    bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection);
}

/// <summary>Shoots straight at its target.</summary>
public abstract class ShootTargetProviderBase : IShootTargetProvider
{
    /// <summary>From the target's place to where one aims.</summary>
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

/// <summary>For whoever doesn't shoot.</summary>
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

/// <summary>Shoots where the stick points, as the picture shows it.</summary>
public sealed class JoystickTargetProvider(IMotionInput input, Camera camera, CrossHair crossHair) : IShootTargetProvider
{
    public bool HasTarget => !input.FireInput.IsZero();
    public Vector3 GetTarget() => crossHair.Transform.Position;

    public bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection)
    {
        bool shoots = HasTarget;
        shotDirection = shoots ? Vector3.Transform(input.FireInput, camera.Heading()) : Vector3.Zero;
        return shoots;
    }
}

/// <summary>Shoots at the place on the ground under the mouse while its button is held.</summary>
public sealed class PlayerShootMouseTargetProvider(Camera mainCamera) : ShootTargetProviderBase
{
    /// <summary>The last place under the mouse. It stays when the button is let go.</summary>
    Vector3 worldPosition;

    public override bool HasTarget => !worldPosition.IsZero();

    public override bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection)
    {
        var target = GetTarget();
        bool shoots = !target.IsZero();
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

/// <summary>Makes the player's aim, with the crosshair that shows it.</summary>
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
