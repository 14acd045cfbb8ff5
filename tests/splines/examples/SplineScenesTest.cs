/*
 * Plays the pipe and traffic sample scenes in a Host through posted input events and steps of
 * simulated time, then checks the state of the scene objects. Start comes first in each test,
 * because it loads the scene and picks the input device that PointAt, Press and Release read from
 * hasGamepad. A drag is Press, PointAt, Release: Press points before it pushes the button, and
 * Release lets go wherever the pointer then is. xUnit makes a new instance for each case and
 * disposes it, so no host is shared between cases.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Splines.Examples;
using Streethaul.Splines.Examples.Traffic;
using Xunit;

namespace Streethaul.Tests;

/// <summary>The buttons and draggable objects of the examples work with a mouse, and with a gamepad alone.</summary>
public sealed class SplineScenesTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    bool hasGamepad;

    public void Dispose() => host.Dispose();

    void Start(string scene, bool withGamepad)
    {
        hasGamepad = withGamepad;
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        SampleScenes.Define(host);
        // The gamepad is there before the scene loads, under the same id 1 that Press and Release
        // use for its button.
        if (withGamepad)
            host.Input.Post(InputEvent.GamepadAdded(1));
        host.Load(scene);
        host.StepFor(0.2f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Buttons_extend_and_tilt_a_pipe_and_a_click_on_them_adds_no_other(bool withGamepad)
    {
        Start("spline-pipes", withGamepad);
        var pipe = host.FindAll<CreateAndRotateSegments>().Single();
        var yard = host.FindAll<PipelineHandler>().Single();
        var laid = yard.Pipelines.Count;
        for (var i = 0; i < 3; i++)
        {
            Press(pipe.addButton.Rect.Middle());
            Release();
        }
        // Three clicks end in four segments, so the scene has to start with one.
        Assert.Equal(4, pipe.spline!.SegmentCount);

        var level = pipe.spline.GetSegmentAtIndex(3).Rotation;
        Press(pipe.rotateLeftButton.Rect.Middle());
        host.StepFor(0.4f);
        Release();
        var end = pipe.spline.GetSegmentAtIndex(3).Rotation;
        // The Y of the turned Z axis is the sine of the slope. From level ground, 0.2 to 0.7 means
        // about 12 to 44 degrees; the range is wide because the tilt depends on how long the
        // button is held, here about 0.46 seconds.
        Assert.InRange(Vector3.Transform(Vector3.UnitZ, end).Y - Vector3.Transform(Vector3.UnitZ, level).Y, 0.2f, 0.7f);
        host.StepFor(0.2f);
        Assert.Equal(end, pipe.spline.GetSegmentAtIndex(3).Rotation);
        // An unchanged count and an idle yard show that the clicks on the buttons didn't also
        // start a pipeline beneath them.
        Assert.Equal((laid, PipelineHandler.State.IDLE), (yard.Pipelines.Count, yard.state));
        Assert.Empty(host.LogLines.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_wagon_is_dragged_off_its_rail_and_put_back_elsewhere(bool withGamepad)
    {
        Start("spline-traffic", withGamepad);
        var toggle = host.FindAll<SplineToggle>().Single();
        var wagon = toggle.spline.Transform.Children.First(static child => child.Object.Name == "Wagon");
        var place = wagon.Position;
        Press(ScreenPlace(place + Vector3.UnitY));
        Assert.Equal(wagon, toggle.activeSplineObject!.Transform);

        // The lawn is 25 units off the wagon's place in Z, far enough to lose the rail; the second
        // place is only 1 unit off in Z, near enough to be taken back by it.
        Vector3 lawn = place + new Vector3(5, 0, -25), elsewhere = place + new Vector3(8, 0, 1);
        PointAt(ScreenPlace(lawn));
        Assert.Null(wagon.Parent);
        Assert.InRange(Vector3.Distance(lawn, wagon.Position), 0, 4);

        PointAt(ScreenPlace(elsewhere));
        Release();
        host.StepFor(0.2f);
        Assert.Equal(toggle.spline.Transform, wagon.Parent);
        Assert.InRange(Vector3.Distance(elsewhere, wagon.Position), 0, 3);
        Assert.Null(toggle.activeSplineObject);
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void No_two_vehicles_are_on_the_junction_of_the_model_town_at_once()
    {
        Start("spline-traffic", withGamepad: false);
        host.StepFor(30); // after the start, vehicles may stand on the junction
        // Only parts with a Z extent above 1.5 are watched, so smaller meshes of a vehicle don't
        // count.
        var bodies = host.FindAll<TrafficHandler>().Single().Vechicles
            .SelectMany(static vehicle => vehicle.Object.GetInChildren<MeshRenderer>())
            .Where(static part => part.Mesh!.Bounds.Extents.Z > 1.5f)
            .ToArray();
        for (float time = 0; time < 300; time += 0.1f)
        {
            host.Step(0.1f);
            var onJunction = bodies.Where(static part =>
                MathF.Max(MathF.Abs(part.Transform.Position.X), MathF.Abs(part.Transform.Position.Z)) < 3.5f);
            // Each body in the 7 by 7 square around the origin is reduced to whether it faces
            // along X, with 0.7 being about 45 degrees. Two vehicles that pass each other along X
            // give one value and are accepted; one along X and one along Z give two and fail.
            Assert.InRange(onJunction.Select(static part => MathF.Abs(part.Transform.Forward.X) > 0.7f).Distinct().Count(), 0, 1);
        }
    }

    static Vector2 ScreenPlace(Vector3 place)
    {
        var seen = Camera.Main!.WorldToScreen(place);
        return new(seen.X, seen.Y);
    }

    void PointAt(Vector2 pixels)
    {
        if (hasGamepad)
            host.PointWithStick(pixels);
        else
            host.Input.Post(InputEvent.PointerMoved(pixels, Vector2.One));
        host.StepFor(0.1f);
    }

    void Press(Vector2 pixels)
    {
        PointAt(pixels);
        host.Input.Post(hasGamepad ? InputEvent.ButtonDown(1, GamepadButton.South) : InputEvent.PointerDown(pixels));
        host.StepFor(0.06f);
    }

    void Release()
    {
        // The mouse is released at its current position, so a drag ends where the last PointAt
        // left it.
        host.Input.Post(hasGamepad ? InputEvent.ButtonUp(1, GamepadButton.South) : InputEvent.PointerUp(host.Input.Mouse.Position));
        host.StepFor(0.06f);
    }
}
