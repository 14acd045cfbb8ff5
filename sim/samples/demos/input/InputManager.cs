namespace Streethaul.Sim.Samples.Demos;

/// <summary>The controls on the glass: a stick to move, a stick to aim, and a brake. A gamepad's sticks move the same two.</summary>
public class InputManager : SceneComponent
{
    /// <summary>Holds the controls; switched off while keys and mouse steer.</summary>
    public SceneObject inputCanvas = null!;
    public JoystickDecorator leftJoystick = null!, rightJoystick = null!;
    public BrakeView? brakeView;

    /// <summary>The one that woke last.</summary>
    public static InputManager? Instance => Host.Current?.Service<InputManager>();

    public bool Brake => brakeView?.Pressed ?? false;

    protected override void Wake() => Host.SetService(this);

    public Vector3 GetMove(int index) => GetJoystick(index)?.MoveVector ?? Vector3.Zero;

    /// <param name="index">0 for the left one, 1 for the right one.</param>
    public JoystickDecorator? GetJoystick(int index) => index switch
    {
        0 => leftJoystick,
        1 => rightJoystick,
        _ => null,
    };

    /// <summary>Whether a stick that is pushed up means ahead of the camera, rather than north.</summary>
    public void SetRelativeCamera(int index, bool isRelative)
    {
        if (GetJoystick(index) is { } joystick)
            joystick.relativeCamera = isRelative;
    }

    public void SwitchEnabledState(bool isEnabled) => inputCanvas.SetActive(isEnabled);
}
