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

    void Wait(float seconds)
    {
        for (var time = 0f; time < seconds; time += 0.05f) host.Step(0.05f);
    }

    [Fact]
    public void A_turn_of_more_than_half_a_circle_goes_all_the_way_round()
    {
        o.Add<RotateAroundTweenComponent>(t => (t.RotationAxis, t.Add, t.TriggerMode) = (Vector3.UnitY, 270, TweenComponent.InitializeTween.OnStart));
        Wait(0.65f);
        Assert.True(o.Transform.Forward.X > 0 && o.Transform.Forward.Z < 0, $"After two thirds of the time it looks along {o.Transform.Forward}.");
        Wait(1);
        Assert.Equal(-1, o.Transform.Forward.X, 0.01);
    }

    [Fact]
    public void A_tween_outlives_a_switched_off_component_but_not_a_destroyed_one()
    {
        var tween = o.Add<MoveTweenComponent>(t =>
            (t.ToPosition, t.OnComplete, t.TriggerMode) = (Vector3.UnitX, () => completed++, TweenComponent.InitializeTween.OnEnable));
        tween.Enabled = false;
        Wait(1.2f);
        Assert.Equal((1, 1), (completed, o.Transform.Position.X));
        tween.ToPosition = Vector3.Zero;
        tween.Enabled = true;
        Wait(0.5f);
        tween.DestroyNow();
        Wait(1);
        Assert.Equal(1, completed);
        Assert.InRange(o.Transform.Position.X, 0.3f, 0.7f);
    }

    [Fact]
    public void A_panel_slides_in_and_back_out()
    {
        var rect = o.Add<RectTransform>();
        var slide = o.Add<MoveFromToTweenRectTransformComponent>(t => (t.FromPosition, t.ToPosition) = (new(-200, 0), new(20, 0)));
        slide.TriggerTween();
        Assert.Equal(-200, rect.AnchoredPosition.X);
        Wait(1.1f);
        Assert.Equal(20, rect.AnchoredPosition.X);
        slide.TriggerBackwardsTween();
        Wait(1.1f);
        Assert.Equal(-200, rect.AnchoredPosition.X);
    }

    [Fact]
    public void A_bent_row_lifts_and_tilts_its_ends_in_every_frame_alike()
    {
        o.Add<RectTransform>().Place(Anchor.Middle, 0, 0, 300, 50);
        var row = o.Add<FakeRadialLayout>(l => (l.lerpCurve, l.rotationCurve, l.orientChildren) = (Curve.Line(0, 1, 1, 0), Curve.Line(0, 0, 1, 1), true));
        var children = Enumerable.Range(0, 3).Select(i => o.Scene.Create("Child" + i, o).Add<RectTransform>().Place(Anchor.TopLeft, 0, 0, 100, 50)).ToArray();
        for (var frame = 0; frame < 3; frame++)
        {
            host.Step(0.02f);
            Assert.Equal([40, 0, -40], children.Select(c => MathF.Round(c.Rotation)));
            Assert.Equal([-22, -15, -22], children.Select(c => MathF.Round(c.AnchoredPosition.Y)));
        }
    }
}
