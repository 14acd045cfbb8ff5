/*
 * Runs the tween components on one object in an otherwise empty scene and checks their values,
 * their callbacks and how they react to being disabled, reversed or destroyed. Game time moves
 * when Wait steps the host, in portions of 0.05 seconds, so checks in the middle of a tween allow
 * a range while those at the end expect the exact value. The completed field counts callbacks
 * within one test, and xUnit's new instance per case resets it. The Fades table feeds one shared
 * test with a builder for each kind of tween.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Ui;
using Xunit;
using Zorvane;

namespace Streethaul.Tests;

public sealed class TweenComponentTest : IDisposable
{
    readonly Host host = new();
    readonly SceneObject o;
    int completed;

    public TweenComponentTest() => o = host.Load("Tweens", static _ => { }).Create("Moved");

    public void Dispose() => host.Dispose();

    void Wait(float seconds) => host.StepFor(seconds, 0.05f);

    /// <summary>
    /// An interpolation between two orientations would take the short way, 90 degrees backwards,
    /// and arrive at the same end. The check in the middle tells the two ways apart.
    /// </summary>
    [Fact]
    public void A_turn_of_more_than_180_degrees_goes_the_whole_way_round()
    {
        o.Add<RotateAroundTweenComponent>(t =>
        {
            t.RotationAxis = Vector3.UnitY;
            t.Add = 270;
            t.TriggerMode = TweenComponent.InitializeTween.OnStart;
        });
        Wait(0.65f);
        // The object starts facing +Z. At an even pace it has turned about 175 degrees by now,
        // which lies between +X and -Z. On the short way X would be negative and Z positive.
        Assert.True(
            o.Transform.Forward.X > 0 && o.Transform.Forward.Z < 0,
            $"After two thirds of the time the object faces {o.Transform.Forward}.");
        Wait(1);
        Assert.Equal(-1, o.Transform.Forward.X, 0.01);
    }

    [Fact]
    public void A_tween_continues_on_a_disabled_component_but_not_on_a_destroyed_one()
    {
        var tween = o.Add<MoveTweenComponent>(t =>
        {
            t.ToPosition = Vector3.UnitX;
            t.OnComplete = () => completed++;
            t.TriggerMode = TweenComponent.InitializeTween.OnEnable;
        });
        // The tween started when the component was enabled on being added. Disabling it must not
        // stop the movement or suppress the callback.
        tween.Enabled = false;
        Wait(1.2f);
        Assert.Equal((1, 1), (completed, o.Transform.Position.X));
        tween.ToPosition = Vector3.Zero;
        // Enabling the component again starts a second tween, from 1 back to 0, which is cut off
        // halfway by destroying the component.
        tween.Enabled = true;
        Wait(0.5f);
        tween.DestroyNow();
        Wait(1);
        // The count is still 1 from the first tween, and the object stays where the second one
        // left it.
        Assert.Equal(1, completed);
        Assert.InRange(o.Transform.Position.X, 0.3f, 0.7f);
    }

    /// <summary>Each tween runs from 0 to 1 and ends after a second.</summary>
    public static TheoryData<string, Func<SceneObject, Action, (TweenComponent Tween, Func<float> Value)>> Fades => new()
    {
        { "group", (o, done) =>
        {
            // An entry adds its component to the object and returns it with a function that reads
            // the moved value. The table is static and has no object of its own, so the entries
            // are functions that the test calls with its object and callback.
            var group = o.Add<CanvasGroup>();
            group.Alpha = 0;
            return (o.Add<AlphaCanvasTweenComponent>(t =>
            {
                t.group = group;
                t.OnComplete = done;
            }), () => group.Alpha);
        } },
        { "picture", (o, done) =>
        {
            var image = o.Add<RectTransform>().Object.Add<Image>();
            return (o.Add<ImageAlphaColorTweenComponent>(t =>
            {
                t.imageComponent = image;
                t.OnComplete = done;
            }), () => image.Color.A);
        } },
        { "picture's colour", (o, done) =>
        {
            var image = o.Add<RectTransform>().Object.Add<Image>();
            // Green and blue are already 1, so the movement shows in red alone.
            image.Color = new(0, 1, 1);
            return (o.Add<ImageColorTweenComponent>(t =>
            {
                t.imageComponent = image;
                t.OnComplete = done;
            }), () => image.Color.R);
        } },
        { "colour", (o, done) =>
        {
            // This tween has no target and hands its colour to OnUpdate, so the last one is kept
            // here for the reader.
            var seen = 0f;
            return (o.Add<ColorTweenComponent>(t =>
            {
                t.FromColor = new(0, 1, 1);
                t.OnUpdate = color => seen = color.R;
                t.OnComplete = done;
            }), () => seen);
        } },
        { "size", (o, done) =>
        {
            o.Transform.LocalScale = Vector3.Zero;
            return (o.Add<ScaleTweenComponent>(t =>
            {
                t.ToScale = Vector3.One;
                t.OnComplete = done;
            }), () => o.Transform.LocalScale.X);
        } },
        { "turn", (o, done) =>
        {
            var tween = o.Add<RotateTweenComponent>(t =>
            {
                t.ToRotation = new(0, 90, 0);
                t.OnComplete = done;
            });
            // Converts the direction the object faces into a share of the 90 degrees: 45 degrees
            // gives 0.5. Rounding to two decimals lets the end compare equal to 1 despite the
            // inaccuracy of the angle functions.
            return (tween, () => MathF.Round(Rotations.Degrees(MathF.Atan2(o.Transform.Forward.X, o.Transform.Forward.Z)), 2) / 90);
        } },
        { "number", (o, done) =>
        {
            var seen = 0f;
            return (o.Add<ValueTweenComponent>(t =>
            {
                t.OnUpdate = value => seen = value;
                t.OnComplete = done;
            }), () => seen);
        } },
        { "material", (o, done) =>
        {
            var material = new Material(new Shader("Lit"));
            return (o.Add<MaterialKeyTweenComponent>(t =>
            {
                t.Target = material;
                t.Key = "_Glow";
                t.OnComplete = done;
            }), () => material.GetFloat("_Glow"));
        } },
        { "effect", (o, done) =>
        {
            var effect = new PropertyBlock();
            return (o.Add<VisualEffectKeyTweenComponent>(t =>
            {
                t.Target = effect;
                t.Key = "Glow";
                t.OnComplete = done;
            }), () => effect.GetFloat("Glow"));
        } },
        { "material that tells its ends", (o, done) =>
        {
            var material = new Material(new Shader("Lit"));
            // Encodes the values reported by the two events in one number. A start of 0 makes it
            // 10 and an end of 1 keeps it there; a start of 1 would give 11, and a start that is
            // never reported leaves 0.
            var told = 0f;
            var from = new VantrelFloatEvent();
            var to = new VantrelFloatEvent();
            from.Raised += value => told += 10 + value;
            to.Raised += value => told *= value;
            var tween = o.Add<DynamicFromToMaterialKeyTweenComponent>(t =>
            {
                t.Target = material;
                t.Key = "_Glow";
                t.FromValueEvent = from;
                t.ToValueEvent = to;
                t.OnComplete = done;
            });
            // A wrong report turns the value into -1, which is outside the ranges that the test
            // accepts.
            return (tween, () => told == 10 ? material.GetFloat("_Glow") : -1);
        } },
    };

    /// <summary>
    /// Checks a tween at 0.5 and at 1.1 seconds. In the middle the value has to be under way
    /// without a callback; at the end it is exactly 1 and the callback has run once. The text in
    /// the first parameter names the kind of tween if the check fails.
    /// </summary>
    [Theory]
    [MemberData(nameof(Fades))]
    public void A_value_moves_from_start_to_end_and_reports_its_arrival(string what,
        Func<SceneObject, Action, (TweenComponent Tween, Func<float> Value)> put)
    {
        var (tween, value) = put(o, () => completed++);
        tween.TriggerTween();
        Wait(0.5f);
        Assert.True(value() is > 0.3f and < 0.7f && completed == 0, $"{what}: {value()} after half the time");
        Wait(0.6f);
        Assert.Equal((1, 1), (value(), completed));
    }

    [Fact]
    public void Small_behaviours_of_the_screens_work()
    {
        o.Add<DelayedCallTweenComponent>(t =>
        {
            t.DelayTime = 0.3f;
            t.CallEvent = () => completed++;
        }).TriggerTween();
        // The delay is 0.3 seconds, so the call is still due after 0.25 and has happened after
        // 0.45.
        Wait(0.25f);
        Assert.Equal(0, completed);
        Wait(0.2f);
        Assert.Equal(1, completed);

        var group = o.Add<CanvasGroup>();
        var fade = o.Add<FadeCanvasGroup>(f => f._group = group);
        Wait(1.7f);
        Assert.Equal((1, true), (group.Alpha, group.Interactable));
        // Both fades are requested before a step has passed. The later one has to win, and it also
        // takes the interactivity away.
        fade.FadeIn();
        fade.FadeOut();
        Wait(2);
        Assert.Equal((0, false), (group.Alpha, group.Interactable));

        var bar = o.Add<RectTransform>().Object.Add<Slider>(s => s.Value = 1);
        o.Add<ScrollBarOnValueChanged>(s => s.requireScrollValue = 0.2f).onValueReached += () => completed++;
        // Of these values, 0.1 and 0.05 are below the required 0.2. The counter is already 1 from
        // the delayed call, so 2 means that the event came once, not for both.
        foreach (var value in (float[])[0.5f, 0.1f, 0.05f])
            bar.Value = value;
        Assert.Equal(2, completed);

        var animator = o.Scene.Create(Content.PersonObjects.Of(0)).Get<Animator>()!;
        var handler = animator.Object.Add<AnimatorHandler>(h =>
        {
            h.triggers = ["Gesture", "Sit"];
            h.debugTrigger = "Sit";
        });
        // Setting the second trigger has to clear the first, so that the animator does not hold
        // both. The debug call takes its name from debugTrigger.
        handler.SetTrigger("Gesture");
        handler.Debug_SetTrigger();
        animator.Object.Add<SetAnimatorClipSpeed>(s => s.speed = 2).SetSpeed();
        Assert.Equal(
            (false, true, "Sit", 2),
            (animator.GetBool(NameHash.Of("Gesture")), animator.GetBool(NameHash.Of("Sit")), handler.lastTriggerSet, animator.Speed));
    }

    [Fact]
    public void A_panel_slides_in_and_back_out()
    {
        var rect = o.Add<RectTransform>();
        var slide = o.Add<MoveFromToTweenRectTransformComponent>(t =>
        {
            t.FromPosition = new(-200, 0);
            t.ToPosition = new(20, 0);
        });
        slide.TriggerTween();
        // The start position applies at once, before a step has passed, so the panel does not
        // flash at its old place.
        Assert.Equal(-200, rect.AnchoredPosition.X);
        Wait(1.1f);
        Assert.Equal(20, rect.AnchoredPosition.X);
        // Runs from the end position back to the start without new settings.
        slide.TriggerBackwardsTween();
        Wait(1.1f);
        Assert.Equal(-200, rect.AnchoredPosition.X);
    }

    [Fact]
    public void A_curved_row_lifts_and_tilts_its_ends_identically_in_every_frame()
    {
        o.Add<RectTransform>().Place(Anchor.Middle, 0, 0, 300, 50);
        var row = o.Add<FakeRadialLayout>(l =>
        {
            l.lerpCurve = Curve.Line(0, 1, 1, 0);
            l.rotationCurve = Curve.Line(0, 0, 1, 1);
            l.orientChildren = true;
        });
        var children = Enumerable.Range(0, 3)
            .Select(i => o.Scene.Create("Child" + i, o).Add<RectTransform>().Place(Anchor.TopLeft, 0, 0, 100, 50)).ToArray();
        // The layout is calculated in each frame. If it added to the previous result instead of
        // replacing it, the numbers would drift from the second frame on.
        for (var frame = 0; frame < 3; frame++)
        {
            host.Step(0.02f);
            // The outer children are turned by the same angle in opposite directions, and the
            // middle one stays upright. The heights below are symmetric too, with both ends 7
            // units away from the middle.
            Assert.Equal([40, 0, -40], children.Select(c => MathF.Round(c.Rotation)));
            Assert.Equal([-22, -15, -22], children.Select(c => MathF.Round(c.AnchoredPosition.Y)));
        }
    }

    [Fact]
    public void A_tween_along_one_axis_does_not_affect_the_others_and_on_a_curve_the_object_faces_ahead()
    {
        var mover = o.Add<Mover>();
        // The numbers are delay, duration and target. After 1.05 seconds X has arrived, Y is about
        // halfway through its two seconds, and Z has just left after waiting for one.
        mover.TweenMoveLocalX(o, 0, 1, 10);
        mover.TweenMoveLocalY(o, 0, 2, 10);
        mover.TweenMoveLocalZ(o, 1, 1, 10);
        Wait(1.05f);
        Assert.Equal(10, o.Transform.Position.X);
        Assert.InRange(o.Transform.Position.Y, 4, 6);
        Assert.InRange(o.Transform.Position.Z, 0, 1);
        Wait(1.1f);
        Assert.Equal(new(10), o.Transform.Position);

        // The path is a quarter of a circle from (0, 0, 1) to (1, 0, 0). At its end the movement
        // points along -Z, so that is where the object has to face.
        mover.TweenMoveSpline(
            o,
            0, 1,
            share => new(MathF.Sin(share * MathF.PI / 2), 0, MathF.Cos(share * MathF.PI / 2)),
            () => completed++);
        Wait(1.1f);
        Assert.True(Vector3.Distance(Vector3.UnitX, o.Transform.Position) < 0.01f);
        Assert.True(Vector3.Distance(-Vector3.UnitZ, o.Transform.Forward) < 0.01f);
        Assert.Equal(1, completed);
    }

    /// <summary>
    /// Empty because the test needs nothing beyond the inherited tween methods.
    /// </summary>
    sealed class Mover : Zorvane.TweeningSceneComponent;
}
