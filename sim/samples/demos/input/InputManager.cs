namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// The on-screen controls: a joystick for moving, one for aiming, and a brake button. A gamepad's sticks move the joysticks too.
/// </summary>
public class InputManager : SceneComponent
{
    /// <summary>Contains the controls. It is disabled while the player uses keyboard and mouse.</summary>
    public SceneObject inputCanvas = null!;
    public JoystickDecorator leftJoystick = null!, rightJoystick = null!;
    public BrakeView? brakeView;

    /// <summary>The input manager that woke last.</summary>
    public static InputManager? Instance => Host.Current?.Service<InputManager>();

    public bool Brake => brakeView?.Pressed ?? false;

    protected override void Wake() => Host.SetService(this);

    public Vector3 GetMove(int index) => GetJoystick(index)?.MoveVector ?? Vector3.Zero;

    /// <param name="index">0 for the left joystick, 1 for the right one.</param>
    public JoystickDecorator? GetJoystick(int index) => index switch
    {
        0 => leftJoystick,
        1 => rightJoystick,
        _ => null,
    };

    /// <summary>Decides whether a joystick that is pushed up means the camera's forward direction, or north.</summary>
    public void SetRelativeCamera(int index, bool isRelative)
    {
        if (GetJoystick(index) is { } joystick)
            joystick.relativeCamera = isRelative;
    }

    public void SwitchEnabledState(bool isEnabled) => inputCanvas.SetActive(isEnabled);
}
