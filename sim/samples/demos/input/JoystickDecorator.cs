namespace Streethaul.Sim.Samples.Demos;

/// <summary>Turns a stick into a way over the ground.</summary>
public class JoystickDecorator : SceneComponent
{
    public FixedJoystick joystick = null!;

    /// <summary>Up on the stick is ahead of this one while <see cref="relativeCamera"/> is set, otherwise north.</summary>
    public Transform? cameraTransform;
    public bool relativeCamera;

    /// <summary>x to the right, z ahead; written once a frame.</summary>
    public Vector3 MoveVector { get; private set; }

    protected override void EachFrame()
    {
        Vector3 way = new(joystick.Horizontal, 0, joystick.Vertical);
        MoveVector = relativeCamera && cameraTransform is { } eye
            ? Vector3.Transform(way, Rotations.Yaw(VectorExtensions.EulerOf(eye.Rotation).Y))
            : way;
    }
}
