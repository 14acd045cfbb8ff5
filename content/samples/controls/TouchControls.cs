using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Adds two sticks and a brake button for touch screens. A gamepad moves the same sticks, which are invisible then.</summary>
static class TouchControls
{
    const float StickSize = 180, KnobSize = 76;

    /// <param name="eye">The camera. Some sticks work relative to its direction.</param>
    /// <param name="hasBrake">Whether there is a brake button, for players who drive.</param>
    public static InputManager Add(Scene scene, Transform eye, bool hasBrake = false)
    {
        var canvas = scene.Create("Touch controls");
        canvas.Add<RectTransform>(r => r.RootLayer = 4).Fill();
        canvas.Add<ShowsForFingers>(s => s.Group = canvas.Add<CanvasGroup>());
        var left = Stick(canvas, Anchor.BottomLeft, eye, isRight: false);
        var right = Stick(canvas, Anchor.BottomRight, eye, isRight: true);
        var brake = hasBrake ? Brake(canvas) : null;
        canvas.SetActive(false);
        return scene.Create("Input").Add<InputManager>(m =>
        {
            m.inputCanvas = canvas;
            m.leftJoystick = left;
            m.rightJoystick = right;
            m.brakeView = brake;
        });
    }

    static JoystickDecorator Stick(SceneObject canvas, Vector2 corner, Transform eye, bool isRight)
    {
        var o = canvas.Box(isRight ? "Right stick" : "Left stick", corner, 40, 90, StickSize, StickSize);
        var ground = o.Box("Base", Anchor.Middle, 0, 0, StickSize, StickSize);
        ground.Add<Image>(i =>
        {
            i.Color = Look.Panel;
            i.RingWidth = StickSize / 2;
        });
        var knob = ground.Box("Knob", Anchor.Middle, 0, 0, KnobSize, KnobSize);
        knob.Add<Image>(i =>
        {
            i.Color = Look.Accent;
            i.RingWidth = KnobSize / 2;
            i.CatchesPointer = false;
        });
        var stick = o.Add<FixedJoystick>(j =>
        {
            j.background = ground.Get<RectTransform>()!;
            j.handle = knob.Get<RectTransform>()!;
            j.handleRange = 0.6f;
        });
        o.Add<GamepadJoystickInput>(s =>
        {
            s.joystick = stick;
            s.isRight = isRight;
        });
        return o.Add<JoystickDecorator>(d =>
        {
            d.joystick = stick;
            d.cameraTransform = eye;
        });
    }

    static BrakeView Brake(SceneObject canvas)
    {
        var o = canvas.Panel("Brake", Anchor.BottomRight, 260, 90, 84, 84, Look.Panel, Look.ButtonCorner);
        // This has to come before the button, which would otherwise take every press for a click.
        o.Add<PressArea>();
        var icon = o.Icon(Icons.Brake, Anchor.Middle, 0, 0, 44);
        var button = o.Add<Button>(b =>
        {
            b.Face = icon;
            b.IsNavigable = false;
        });
        var view = o.Add<PointerView>();
        return o.Add<BrakeView>(b =>
        {
            b.button = button;
            b.pointerView = view;
            b.defaultSprite = icon.Sprite;
            b.pressedSprite = Sprite.OfIcon(Icons.Hand);
        });
    }

    sealed class ShowsForFingers : SceneComponent
    {
        public CanvasGroup Group = null!;

        protected override void EachFrame()
        {
            var isTouched = Host.Input.LastUsed == InputDeviceKind.Touch;
            Group.Alpha = isTouched ? 1 : 0;
            Group.BlocksPointer = isTouched;
        }
    }
}
