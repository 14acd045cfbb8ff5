using System.Numerics;

namespace Streethaul.Ui;

/// <summary>Names of all actions of a driver. Listeners get an action's value whenever it changes.</summary>
public static class DriveAction
{
    public const string Accelerate = "Accelerate", Brake = "Brake", Handbrake = "Handbrake", Steer = "Steer",
        UpShift = "UpShift", DownShift = "DownShift", StartCar = "StartCar",
        LowBeam = "LowBeam", HighBeam = "HighBeam",
        LeftTurnSignal = "LeftTurnSignal", RightTurnSignal = "RightTurnSignal", HazardLights = "HazardLights", Horn = "Horn";
}

/// <summary>
/// Connects keys, gamepads and the touch areas of the screen with the truck. The touch areas write to a software gamepad: its left stick
/// steers, its right stick is throttle (up) and brake (down). On a real gamepad the right stick turns the camera.
/// </summary>
public sealed class DriveControls
{
    public const float DegreesPerPixel = 0.2f;
    const float StickDegreesPerSecond = 120;

    readonly InputSystem input;

    public DriveControls(InputSystem input)
    {
        this.input = input;
        Actions = new InputActions(input);
        Advanced = new InputActionSet("Advanced", [.. Common(), .. Gears()]);
        Simple = new InputActionSet("Simple", Common());
        Actions.Set = Advanced;
    }

    /// <summary>Returns the controls of the host. They are created at the first use.</summary>
    public static DriveControls Of(Host host) => host.ServiceOrNew(static host => new DriveControls(host.Input));

    public InputActions Actions { get; }
    public SteeringShape Steering { get; } = new();

    /// <summary>Controls with gears that the driver shifts.</summary>
    public InputActionSet Advanced { get; }

    /// <summary>Controls with two pedals only. Braking while the truck stands makes it reverse.</summary>
    public InputActionSet Simple { get; }

    /// <summary>Returns the degrees by which to turn the camera in this frame. Right and up are positive.</summary>
    public Vector2 Look(float seconds)
    {
        var stick = Vector2.Zero;
        foreach (var gamepad in input.Gamepads)
            if (!gamepad.IsSoftware && gamepad.RightStick.LengthSquared() > stick.LengthSquared())
                stick = gamepad.RightStick;
        var look = new Vector2(InputSource.WithDeadZone(stick.X), InputSource.WithDeadZone(stick.Y)) * StickDegreesPerSecond * seconds;
        return input.Mouse.IsDown(PointerButton.Right) ? look + input.Mouse.Movement * DegreesPerPixel : look;
    }

    InputAction[] Common() =>
    [
        new(DriveAction.Accelerate, new KeySource(Key.W), new KeySource(Key.Up), new AxisSource(GamepadAxis.RightTrigger),
            new AxisSource(GamepadAxis.RightY, OnlyPositive: true, OfSoftware: true)),
        new(DriveAction.Brake, new KeySource(Key.S), new KeySource(Key.Down), new AxisSource(GamepadAxis.LeftTrigger),
            new AxisSource(GamepadAxis.RightY, -1, OnlyPositive: true, OfSoftware: true)),
        new(DriveAction.Steer, new KeySource(Key.A, -1), new KeySource(Key.Left, -1), new KeySource(Key.D), new KeySource(Key.Right),
            new AxisSource(GamepadAxis.LeftX), new AxisSource(GamepadAxis.LeftX, OfSoftware: true)) { Shape = Steering.Shape },
        new(DriveAction.Handbrake, new KeySource(Key.Space), new ButtonSource(GamepadButton.South)),
        new(DriveAction.LowBeam, new KeySource(Key.L), new ButtonSource(GamepadButton.DpadUp)),
        new(DriveAction.HighBeam, new KeySource(Key.K)),
        new(DriveAction.LeftTurnSignal, new KeySource(Key.Z), new ButtonSource(GamepadButton.DpadLeft)),
        new(DriveAction.RightTurnSignal, new KeySource(Key.X), new ButtonSource(GamepadButton.DpadRight)),
        new(DriveAction.HazardLights, new KeySource(Key.H)),
        new(DriveAction.Horn, new KeySource(Key.B), new ButtonSource(GamepadButton.LeftStick)),
        new(DriveAction.StartCar, new KeySource(Key.I)),
    ];

    static InputAction[] Gears() =>
    [
        new(DriveAction.UpShift, new KeySource(Key.E), new ButtonSource(GamepadButton.RightShoulder)),
        new(DriveAction.DownShift, new KeySource(Key.Q), new ButtonSource(GamepadButton.LeftShoulder)),
    ];
}
