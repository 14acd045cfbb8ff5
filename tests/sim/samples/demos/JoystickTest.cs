/*
 * Checks how an on-screen joystick turns a finger's offset into a movement vector. Load builds the
 * stick, its base and its knob, lets the test adjust the joystick, and then adds the decorator
 * whose MoveVector is read. Push has to come after all settings, since it lands the finger on the
 * middle and drags it within a single frame.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Demos;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A finger on an on-screen joystick that is 100 units wide, with its middle at 200, 200.</summary>
public class JoystickTest
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    JoystickDecorator stick = null!;
    RectTransform knob = null!;

    [Theory]
    [InlineData(5, 5, 0, 0)]
    [InlineData(15, 20, 0.3f, 0.4f)]
    [InlineData(0, 200, 0, 1)]
    public void The_joystick_moves_the_player_as_far_as_it_is_pushed(float x, float y, float right, float ahead)
    {
        // The dead zone is negative, yet small pushes count as none: 5, 5 is 7.07 / 50 = 0.14 of
        // the reach and gives zero. 15, 20 is 25 / 50 = 0.5 and passes unscaled as 0.3, 0.4, while
        // 200 is cut to 1.
        Load(j => j.deadZone = -0.2f);
        Push(x, y);
        Assert.Equal(new Vector3(right, 0, ahead), stick.MoveVector, Same);
        // The knob stays within the base, whose radius is 50.
        Assert.Equal(new Vector2(right, ahead) * 50, knob.AnchoredPosition);
        var car = new MobileCarMotionInput(stick.Object.Add<InputManager>(i => i.leftJoystick = stick));
        Assert.Equal(
            new Vector2(right, ahead),
            car.GetMovementInput(forward: -Vector3.UnitZ),
            static (a, b) => Vector2.Distance(a, b) < 1e-4f);
        // The release must carry the same pointer number as the press in Push.
        host.Input.Post(InputEvent.PointerUp(new Vector2(200), pointer: 1));
        host.Step(0.02f);
        Assert.Equal(Vector3.Zero, stick.MoveVector);
    }

    /// <summary>Angles are degrees clockwise from up.</summary>
    [Theory]
    [InlineData(20, 0, 1)]
    [InlineData(30, 1, 1)]
    [InlineData(80, 1, 0)]
    [InlineData(140, 1, -1)]
    [InlineData(-170, 0, -1)]
    public void A_joystick_with_both_axes_snapped_has_eight_directions(float angle, int right, int ahead)
    {
        // At 20 degrees the sideways part is small and snaps to 0, leaving straight ahead; at 30
        // degrees both parts snap to 1, so a diagonal is longer than 1.
        Load(j => j.snapX = j.snapY = true);
        Push(30 * MathF.Sin(Rotations.Radians(angle)), 30 * MathF.Cos(Rotations.Radians(angle)));
        Assert.Equal(new Vector3(right, 0, ahead), stick.MoveVector);
    }

    [Fact]
    public void Up_can_mean_the_direction_in_which_the_camera_looks()
    {
        Load(_ => { });
        var eye = host.ActiveScene!.Create("Eye").Transform;
        // The camera also looks down by 40 degrees, but the result must still be level and of full
        // length.
        eye.Rotation = Rotations.Euler(40, 90, 0);
        stick.cameraTransform = eye;
        stick.relativeCamera = true;
        Push(0, 50);
        Assert.Equal(Vector3.UnitX, stick.MoveVector, Same);
    }

    void Load(Action<FixedJoystick> set) => host.Load("Glass", scene =>
    {
        var o = scene.Create("Stick");
        o.Add<RectTransform>().Place(Anchor.BottomLeft, 150, 150, 100, 100);
        var ground = scene.Create("Base", o);
        ground.Add<Image>().Rect.Fill();
        knob = scene.Create("Knob", ground).Add<RectTransform>();
        var joystick = o.Add<FixedJoystick>(j =>
        {
            j.background = ground.Get<RectTransform>()!;
            j.handle = knob;
        });
        set(joystick);
        stick = o.Add<JoystickDecorator>(d => d.joystick = joystick);
    });

    /// <summary>
    /// Takes the offset from the stick's middle in screen units, of which 50 are a full push.
    /// </summary>
    void Push(float x, float y)
    {
        host.Step(0.02f);
        host.Input.Post(InputEvent.PointerDown(new Vector2(200), pointer: 1));
        host.Input.Post(InputEvent.PointerMoved(new Vector2(200 + x, 200 + y), new Vector2(x, y), pointer: 1));
        host.Step(0.02f);
    }

    static bool Same(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 1e-4f;
}
