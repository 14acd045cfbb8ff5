/*
 * Checks how DriveControls turns keys, gamepads and touch input into driving actions. The
 * constructor listens to the actions of the advanced set and logs their changes in calls. Do posts
 * events and advances the host by 0.1 seconds, in which they take effect. The tests then compare
 * the log or read an action's value.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

public sealed class DriveControlsTest : IDisposable
{
    readonly Host host = new();
    readonly DriveControls controls;
    readonly List<string> calls = [];

    public DriveControlsTest()
    {
        controls = new DriveControls(host.Input);
        foreach (var action in controls.Advanced.Actions)
            controls.Actions.Listen(action.Name, value => calls.Add(FormattableString.Invariant($"{action.Name} {value:0.##}")));
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Without events this just lets time pass, which a held steering key needs to turn the wheel
    /// further.
    /// </summary>
    void Do(params InputEvent[] events)
    {
        foreach (var e in events)
            host.Input.Post(e);
        host.Step(0.1f);
    }

    [Fact]
    public void An_action_raises_an_event_only_when_its_strongest_source_changes()
    {
        Do(InputEvent.KeyDown(Key.W));
        Do();
        // W already gives 1, so the weaker trigger raises no event until W is released, and then
        // counts as 0.43.
        Do(InputEvent.Axis(3, GamepadAxis.RightTrigger, 0.5f));
        Do(InputEvent.KeyUp(Key.W));
        Do(InputEvent.GamepadRemoved(3));
        Assert.Equal(["Accelerate 1", "Accelerate 0.43", "Accelerate 0"], calls);
    }

    /// <summary>On a slow machine, four quick key presses used to change no gear.</summary>
    [Fact]
    public void Every_press_between_two_frames_counts()
    {
        Do(InputEvent.KeyDown(Key.Q), InputEvent.KeyUp(Key.Q), InputEvent.KeyDown(Key.Q), InputEvent.KeyUp(Key.Q));
        Do(InputEvent.ButtonDown(3, GamepadButton.RightShoulder), InputEvent.ButtonUp(3, GamepadButton.RightShoulder));
        Assert.Equal(["DownShift 1", "DownShift 0", "DownShift 1", "DownShift 0", "UpShift 1", "UpShift 0"], calls);
    }

    [Fact]
    public void Touch_pedals_drive_without_affecting_the_keyboard_and_a_real_right_stick()
    {
        // The software stick acts as the pedals, with down for the brake, while the same axis of a
        // real gamepad turns the view.
        host.Input.Software.RightStick = new Vector2(0, -1);
        Do(InputEvent.Axis(3, GamepadAxis.RightY, 1));
        Assert.Equal(["Brake 1"], calls);
        Assert.True(controls.Look(0.1f).Y > 5);

        host.Input.Software.RightStick = new Vector2(0, -0.1f); // smoothed sticks never reach 0
        Do(InputEvent.KeyDown(Key.W));
        Assert.Equal(["Brake 1", "Accelerate 1", "Brake 0"], calls);
    }

    [Fact]
    public void All_held_controls_are_released_when_the_focus_is_lost()
    {
        Do(InputEvent.KeyDown(Key.W), InputEvent.KeyDown(Key.Space), InputEvent.Axis(3, GamepadAxis.LeftTrigger, 1));
        // Drops the presses, so that only the releases are compared.
        calls.Clear();
        Do(InputEvent.FocusLost());
        Assert.Equal(["Accelerate 0", "Brake 0", "Handbrake 0"], calls);
    }

    [Fact]
    public void A_new_action_set_releases_what_only_the_old_one_has()
    {
        Do(InputEvent.KeyDown(Key.E), InputEvent.KeyDown(Key.W));
        calls.Clear();
        // The simple set has no gear shifts: UpShift is released, Q has no effect, and W stays
        // held without a new event.
        controls.Actions.Set = controls.Simple;
        Do(InputEvent.KeyUp(Key.E), InputEvent.KeyDown(Key.Q));
        Assert.Equal(["UpShift 0"], calls);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(20, 0.52)]
    [InlineData(30, 0.27)]
    [InlineData(50, 0.12)]
    [InlineData(80, 0.08)]
    public void A_steering_key_turns_the_wheel_gradually_and_only_as_far_as_the_speed_allows(float speedKmh, double most)
    {
        controls.Steering.SpeedKmh = speedKmh;
        Do(InputEvent.KeyDown(Key.D));
        // A step turns the wheel by 0.4 at most: at standstill it reaches 0.4, 0.8 and then 1, but
        // at 50 km/h the limit of 0.12 at once.
        Assert.Equal(Math.Min(most, 0.4), controls.Actions.Value(DriveAction.Steer), 0.01);
        Do();
        Do();
        Assert.Equal(most, controls.Actions.Value(DriveAction.Steer), 0.01);
        // D is still held, so the two keys cancel each other out. The wheel returns from 1 to 0 in
        // two steps, faster than it turned.
        Do(InputEvent.KeyDown(Key.A));
        Do();
        Assert.Equal(0, controls.Actions.Value(DriveAction.Steer));
    }
}
