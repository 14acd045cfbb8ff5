using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

public sealed class TouchControlsTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Scene scene;

    public TouchControlsTest()
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        scene = host.Load("Ui", static _ => { });
    }

    public void Dispose() => host.Dispose();

    RectTransform Put(string name, float x, float y, float width, float height) =>
        scene.Create(name).Add<RectTransform>(r => r.Place(Anchor.BottomLeft, x, y, width, height));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_steering_wheel_leaves_presses_to_the_buttons_above_it_and_on_it(bool isOnWheel)
    {
        var wheel = Put("Wheel", 0, 0, 200, 200).Object.Add<SteeringWheel>();
        wheel.Object.Add<Image>();
        var horn = Put("Horn", 0, 0, 100, 100).Object;
        horn.Add<Image>();
        horn.Add<Button>();
        if (isOnWheel)
            horn.Transform.SetParent(wheel.Transform);
        host.Step(0.02f);
        Assert.False(IsHeldAfter(InputEvent.PointerDown(new(50, 50))));
        Assert.True(IsHeldAfter(InputEvent.PointerDown(new(150, 150))));
        Assert.True(IsHeldAfter(InputEvent.PointerUp(new(150, 150), PointerButton.Right)));
        Assert.False(IsHeldAfter(InputEvent.PointerUp(new(150, 150))));

        bool IsHeldAfter(InputEvent input)
        {
            host.Input.Post(input);
            host.Step(0.02f);
            return wheel.IsHeld;
        }
    }

    [Fact]
    public void A_steering_wheel_is_out_of_reach_while_a_group_above_it_lets_presses_through()
    {
        var group = Put("Controls", 0, 0, 200, 200).Object.Add<CanvasGroup>();
        var wheel = Put("Wheel", 0, 0, 200, 200).Object.Add<SteeringWheel>();
        wheel.Transform.SetParent(group.Transform);
        foreach (var isBlocking in (bool[])[false, true])
        {
            group.BlocksPointer = isBlocking;
            host.Input.Post(InputEvent.PointerDown(new(50, 50)));
            host.Step(0.02f);
            Assert.Equal(isBlocking, wheel.IsHeld);
        }
    }

    /// <summary>
    /// In which direction the lever turns depends on the half of the pad that is touched, and not on the direction of the swipe.
    /// </summary>
    [Theory]
    [InlineData(150, 40, 0, 10)]
    [InlineData(150, 0, 40, 10)]
    [InlineData(150, 0, -40, 10)]
    [InlineData(50, 40, 0, -10)]
    [InlineData(150, 2000, 0, 0)]
    public void A_lever_turns_in_opposite_directions_above_and_below_the_middle(float height, float right, float up, float degrees)
    {
        var lever = Put("Lever", 600, 0, 50, 50);
        var pad = Put("Pad", 0, 0, 400, 200).Object.Add<DrivePadSteering>(p =>
        {
            p.targetToRotate = lever;
            p.forwardDirectionTransform = Put("Forward", 0, 100, 400, 100);
            p.backwardDirectionTransform = Put("Back", 0, 0, 400, 100);
        });
        host.Step(0.02f);
        var start = new Vector2(200, height) * host.Ui.Scale;
        var swipe = new Vector2(right, up);
        host.Input.Post(InputEvent.PointerDown(start, pointer: 1));
        host.Input.Post(InputEvent.PointerMoved(start + swipe, swipe, pointer: 1));
        host.Step(0.02f);
        Assert.Equal((degrees, right < 1000), (MathF.Round(lever.Rotation, 2), pad.IsHeld));
    }

    [Fact]
    public void A_paddle_steers_like_a_gamepad_and_springs_back()
    {
        var sticks = scene.Create("Sticks").Add<VirtualGamepadManager>();
        var rect = Put("Paddle", 0, 0, 300, 50);
        var slider = rect.Object.Add<Slider>();
        var paddle = rect.Object.Add<UIPaddleController>(p =>
        {
            p.Slider = slider;
            p.forceToNeutral = true;
        });
        paddle.OnValueChange += sticks.SimulateLeftStick;
        host.Step(0.02f);
        host.Input.Post(InputEvent.PointerDown(rect.Middle(), pointer: 1));
        host.Step(0.02f);
        slider.Value = 1;
        host.Step(0.02f);
        Assert.Equal(Vector2.UnitX, host.Input.Software.LeftStick);
        host.Input.Post(InputEvent.PointerUp(rect.Middle(), pointer: 1));
        for (var i = 0; i < 5; i++)
            host.Step(0.02f);
        Assert.InRange(host.Input.Software.LeftStick.X, 0.25f, 0.45f);
        for (var i = 0; i < 50; i++)
            host.Step(0.02f);
        Assert.Equal(0, host.Input.Software.LeftStick.X, 0.001f);
        sticks.SimulateRighttStick(Vector2.UnitY);
        Assert.Equal(Vector2.UnitY, host.Input.Software.RightStick);
    }

    [Fact]
    public void Pedals_and_cameras_can_be_switched_to_other_ones()
    {
        var truck = scene.Create(PlayerTruck.Template).Get<PalloweCarController>()!;
        var simple = new InputActionSet("simple");
        var full = new InputActionSet("full");
        SceneObject[] parts = [.. new[] { "pedals", "full set", "cockpit", "chase" }.Select(name => scene.Create(name))];
        var ui = scene.Create("Ui").Add<UIScript>(u =>
        {
            u.carController = truck;
            u.playerInput = new InputActions(host.Input);
            u.actionsSimple = simple;
            u.actionsAdvanced = full;
            u.simpleControlls = parts[0];
            u.advanceControlls = parts[1];
            u.firstPersonCamera = parts[2];
            u.thirdPersonCamera = parts[3];
        });
        host.Step(0.02f);
        Assert.Equal((true, simple), (truck.UseSimpleControlls, ui.playerInput.Set));
        ui.SwitchControlls();
        ui.SwitchCamera();
        Assert.Equal((false, full), (truck.UseSimpleControlls, ui.playerInput.Set));
        Assert.Equal(["full set", "chase"], parts.Where(part => part.IsActive).Select(part => part.Name));
    }

    [Fact]
    public void The_camera_does_not_move_while_a_finger_is_on_the_menu()
    {
        var menu = Put("Menu", 0, 0, 200, 200);
        var camera = new InputActionSet("camera");
        menu.Pivot = Vector2.Zero;
        menu.AnchoredPosition = Vector2.Zero;
        var actions = new InputActions(host.Input) { Set = camera };
        scene.Create("Deadzone").Add<UIInputActionDeadzone>(d =>
        {
            d.blockerGroup = menu.Object.Add<CanvasGroup>();
            d.blockerTransform = menu;
            d.cameraActionsAsset = actions;
            d.cameraActions = camera;
        });
        foreach (var (at, expected) in new[] { (new Vector2(50, 50), null), (new Vector2(900, 50), camera) })
        {
            host.Input.Post(InputEvent.PointerDown(at, pointer: 1));
            host.Step(0.02f);
            Assert.Same(expected, actions.Set);
            host.Input.Post(InputEvent.PointerUp(at, pointer: 1));
            host.Step(0.02f);
        }
    }
}
