namespace Streethaul.Sim.Samples.Demos;

/// <summary>Converts the deflection of a joystick to a direction on the ground.</summary>
public class JoystickDecorator : SceneComponent
{
    public FixedJoystick joystick = null!;

    /// <summary>
    /// A joystick that is pushed up means this camera's forward direction if <see cref="relativeCamera"/> is set, otherwise north.
    /// </summary>
    public Transform? cameraTransform;
    public bool relativeCamera;

    /// <summary>The direction on the ground: x is east, z is north. It is calculated once a frame.</summary>
    public Vector3 MoveVector { get; private set; }

    protected override void EachFrame()
    {
        Vector3 direction = new(joystick.Horizontal, 0, joystick.Vertical);
        MoveVector = relativeCamera && cameraTransform is { } camera
            ? Vector3.Transform(direction, Rotations.Yaw(VectorExtensions.EulerOf(camera.Rotation).Y))
            : direction;
    }
}
