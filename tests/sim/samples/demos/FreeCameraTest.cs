/*
 * Checks how the free camera flies and turns under keys and gamepad sticks. The constructor loads
 * a scene in which an initializer gets the camera, a follow component and a flight template; the
 * first test flies that camera with held keys. The other tests put the flight directly on a camera
 * in a host of their own. Input is posted as events, then frames of 0.02 s run, and the camera's
 * transform is compared with the expected place or direction.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Samples.Demos;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The free camera of scenes without a player.</summary>
public class FreeCameraTest
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    Camera camera = null!;

    public FreeCameraTest() => host.Load("Sight", scene =>
    {
        camera = scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(5, 20, 5);
        var trail = camera.Object.Add<SimpleFollowCamera>(t =>
        {
            t._camera = camera;
            t.followOffset = 3;
        });
        scene.Create("Start").Add<FreeCameraInitializer>(i =>
        {
            i.mainCamera = camera;
            i.followCamera = trail;
            i.basicFlightTemplate = new Template("Flight", o => o.Add<BasicFlight>(f => f.turnSpeed = 90));
        });
    });

    /// <summary>Keys move the camera directly, and also through the axes of its input.</summary>
    [Fact]
    public void The_camera_flies_where_it_looks()
    {
        // One second of Space lifts the camera from 20 to 30. Z goes from 5 to 2, which is the
        // follow offset of 3 behind the start.
        Hold(1, Key.Space);
        Assert.Equal(new Vector3(5, 30, 2), Round(camera.Transform.Position));

        // Looking along +Z, the camera covers 40 units in a second, from 2 to 42.
        Hold(1, Key.W, Key.LeftShift);
        Assert.Equal(new Vector3(5, 30, 42), Round(camera.Transform.Position));

        // At the template's 90 degrees per second, one second turns the view from +Z to +X.
        Hold(1, Key.D);
        Assert.Equal(Vector3.UnitX, Round(camera.Transform.Forward));
    }

    /// <summary>Who held Up for 1.5 s used to see the town upside down, and a stick turned the picture round again and again.</summary>
    [Theory]
    [InlineData(Key.Up, -1)]
    [InlineData(Key.Down, 1)]
    [InlineData(null, -1)]
    [InlineData(null, 1)]
    public void The_camera_looks_straight_down_or_up_but_never_loops(Key? key, float up)
    {
        using var other = new Host();
        Camera eye = null!;
        other.Load("Flight", scene => FreeFlight.Add(eye = scene.Create("Camera").Add<Camera>()));
        // The rows without a key push the right stick by the same value that the view's Y must
        // reach.
        other.Input.Post(key is { } held ? InputEvent.KeyDown(held) : InputEvent.Axis(1, GamepadAxis.RightY, up));
        // 200 frames are 4 s, long enough for a camera without a limit to go over the top.
        for (var i = 0; i < 200; i++)
        {
            other.Step(0.02f);
            // Up.Y would be 0 at exactly vertical and negative upside down, so the pitch has to
            // stop just short of vertical. Right.X near 1 shows that the heading didn't flip
            // either.
            Assert.True(eye.Transform.Up.Y > 0 && eye.Transform.Right.X > 0.99f);
        }
        Assert.Equal(up, eye.Transform.Forward.Y, 0.01f);
    }

    /// <summary>The sticks of a gamepad take over in mid-flight, and do all that the keys did.</summary>
    [Fact]
    public void A_gamepad_steers_the_camera_too()
    {
        using var other = new Host();
        Camera eye = null!;
        other.Load("Flight", scene => FreeFlight.Add(eye = scene.Create("Camera").Add<Camera>()));
        Step(1, InputEvent.Axis(1, GamepadAxis.RightX, 1), InputEvent.Axis(1, GamepadAxis.RightY, 0.5f));
        // The heading is measured from +Z towards +X.
        Assert.InRange(Rotations.Degrees(MathF.Atan2(eye.Transform.Forward.X, eye.Transform.Forward.Z)), 50, 61);
        Assert.InRange(eye.Transform.Forward.Y, 0.3f, 0.5f);

        var ahead = eye.Transform.Forward;
        // An axis keeps its last value until another event changes it, so the right stick must be
        // centred or the camera would go on turning while it flies.
        Step(
            1, InputEvent.Axis(1, GamepadAxis.RightX, 0),
            InputEvent.Axis(1, GamepadAxis.RightY, 0), InputEvent.Axis(1, GamepadAxis.LeftY, 1));
        // The camera began at the origin, so this product is the distance flown along the view.
        Assert.InRange(Vector3.Dot(eye.Transform.Position, ahead), 14, 16);

        void Step(float seconds, params InputEvent[] events)
        {
            foreach (var e in events)
                other.Input.Post(e);
            for (var i = 0; i < 50 * seconds; i++)
                other.Step(0.02f);
        }
    }

    void Hold(float seconds, params Key[] keys)
    {
        foreach (var key in keys)
            host.Input.Post(InputEvent.KeyDown(key));
        for (var i = 0; i < 50 * seconds; i++)
            host.Step(0.02f);
        foreach (var key in keys)
            host.Input.Post(InputEvent.KeyUp(key));
        // A step of zero length handles the releases without moving the camera any further.
        host.Step(0);
    }

    static Vector3 Round(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));
}
