/*
 * Checks components that move or turn scenery by running them for a stretch of simulated time and
 * comparing the end position and direction with expected ones. The table pairs an action that adds
 * components with a duration and a result; the theory places two objects, runs the action, steps
 * the host in frames of 0.02 s and measures. Two further tests cover a buoy on waves and an object
 * dragged with the pointer. The host and its empty scene are built anew for each case, since xUnit
 * creates a new instance of the class each time.
 */
using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public sealed class MovingSceneryTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Scene scene;

    public MovingSceneryTest() => scene = host.Load("Scenery", static _ => { });

    public void Dispose() => host.Dispose();

    /// <summary>The moving object starts 5 m north of the origin. The mark lies 10 m east of the origin.</summary>
    public static TheoryData<string, Action<SceneObject, SceneObject>, float, Vector3, Vector3> Movers => new()
    {
        { "looks at the mark", (o, mark) => o.Add<LookAt>(l => l.target = mark.Transform), 0.1f, new(0, 0, 5), new(0.9f, 0, -0.4f) },
        {
            "circles the mark", (o, mark) => o.Add<RotateAround>(r =>
            {
                // The expected place is the start mirrored through the mark: the offset (-10, 0,
                // 5) becomes (10, 0, -5). The direction is reversed too, so the object turns along
                // with its orbit.
                r.target = mark.Transform;
                r.startAfterSeconds = 0;
                r.speed = 300;
            }), 2,
            new(20, 0, -5), new(0, 0, -1)
        },
        {
            "turns in place", (o, _) => o.Add<RotateTransform>(r =>
            {
                // 90 degrees in one second take the view from north (0, 0, 1) to east (1, 0, 0),
                // so a positive angle turns clockwise seen from above.
                r.worldAxis = true;
                r.yAxis = true;
                r.speed = 90;
            }), 1, new(0, 0, 5), new(1, 0, 0)
        },
        {
            "goes to the mark and on", (o, mark) =>
            {
                var tour = o.Add<MoveBetweenObjects>();
                tour.objectToMove = o.Transform;
                // After 4.5 s the object must be halfway along the second leg, from the mark at x
                // = 10 back to Home at the origin.
                tour.objectTargets = [mark.Transform, o.Scene.Create("Home").Transform];
                tour.Move();
                tour.Move(); // a second press of the same button
            },
            4.5f, new(5, 0, 0), new(0, 0, 1)
        },
        {
            "is hurried on its way", (o, mark) =>
            {
                var path = o.Add<movetweenExample>();
                path.movingObject = o.Transform;
                path.P1 = mark.Transform.Position + new Vector3(0, 0, 5);
                path.Move();
                path.Fast();
            },
            5, new(5, 0, 5), new(0, 0, 1)
        },
        {
            "is shifted by a slider", (o, _) =>
            {
                // Both sliders must shift the object by 20 m, from (0, 0, 5) to (20, 0, 25),
                // although the value for Z is a tenth of the one for X.
                var shift = o.Scene.Create("Sliders").Add<MoveTransformAround>(m => m.moveTransform = o.Transform);
                shift.MoveShipOnXAxis(0.1f);
                shift.MoveShipOnZAxis(0.01f);
            },
            0.1f, new(20, 0, 25), new(0, 0, 1)
        },
        {
            "lies along a road to the north-east", (o, _) =>
            {
                var cross = o.Add<CrossRoadRotationExample>();
                // The road must end up facing across the line from p3 to p4: (0.7, 0, 0.7) is at
                // right angles to (5, 0, -5).
                cross.crossRoad = o.Transform;
                cross.p3 = Vector3.Zero;
                cross.p4 = new(5, 0, -5);
                cross.Rotate();
            },
            0.1f, new(0, 0, 5), new(0.7f, 0, 0.7f)
        },
        {
            "flies after the mark and looks home", (o, mark) => o.Add<Brokkal.FollowTransformAndOrientation>(f =>
            {
                f.f_position_transform = mark.Transform;
                f.f_lookat_transform = o.Scene.Create("Home").Transform;
                f.centerOfEarth = o.Scene.Create("Middle").Transform;
            }),
            4, new(10, 0, 0), new(-1, 0, 0)
        },
        { "keeps still while the pointer is in the middle", (o, _) => o.Add<RotateObject>(), 0.1f, new(0, 0, 5), new(0, 0, 1) },
        {
            "falls towards the mark", (o, mark) =>
            {
                o.Add<BoxCollider>();
                o.Add<Body>();
                // The centre lies at (10, 0, 5), due east of the object, so it falls sideways: ½ ·
                // 9.8 · 1² = 4.9 m in the first second.
                o.Add<ArtificialGravity>(g => g.centerOfEarth = mark.Transform.Position + new Vector3(0, 0, 5));
            },
            1, new(4.9f, 0, 5), new(0, 0, 1)
        },
        {
            "stands upright on a small planet",
            (o, mark) => o.Add<OrientToCenterOfEarth>(e => e.centerOfEarth = mark.Scene.Create("Middle").Transform),
            0.1f,
            new(0, 0, 5),
            new(0, -1, 0)
        },
    };

    [Theory]
    [MemberData(nameof(Movers))]
    public void An_object_that(string what, Action<SceneObject, SceneObject> put, float seconds, Vector3 place, Vector3 facing)
    {
        // The pointer is put in the exact middle of the window, on which the row with RotateObject
        // depends.
        VisibleWorld.Of(host).WindowSize = new(800, 600);
        host.Input.Post(InputEvent.PointerMoved(new(400, 300), default));
        var o = scene.Create("Moved");
        var mark = scene.Create("Mark");
        o.Transform.Position = new(0, 0, 5);
        mark.Transform.Position = new(10, 0, 0);
        // The action runs after both objects have been placed, because some rows read the mark's
        // position at once.
        put(o, mark);
        for (var frame = 0; frame < MathF.Round(seconds * 50); frame++)
            host.Step(0.02f);
        Assert.True(Vector3.Distance(place, o.Transform.Position) < 0.3f, $"{what}: it is at {o.Transform.Position}");
        Assert.True(Vector3.Distance(facing, o.Transform.Forward) < 0.1f, $"{what}: it looks along {o.Transform.Forward}");
    }

    [Fact]
    public void A_buoy_floats_on_the_waves_once_they_are_on()
    {
        var ship = scene.Create("Ship").Transform;
        var buoy = scene.Create("Buoy").Add<GerstnerWaveObject>(w => w.globeTrottingTransform = ship);
        host.Step(0.5f);
        // The clock t already runs while the waves are off, but the height stays at 0.
        Assert.Equal((0, true), (buoy.WaveYDifference, buoy.t > 0));
        buoy.UseWave = true;
        var heights = new List<float>();
        for (var i = 0; i < 100; i++)
        {
            host.Step(0.1f);
            heights.Add(buoy.WaveYDifference);
        }
        Assert.True(heights.Max() > 0.05f && heights.Min() < -0.05f && heights.Max() < 0.12f, $"from {heights.Min()} to {heights.Max()}");
    }

    [Fact]
    public void An_object_is_dragged_over_the_ground_with_the_mouse()
    {
        VisibleWorld.Of(host).WindowSize = new(800, 600);
        // The camera looks straight down from 50 m, so the middle of the window shows the origin.
        scene.Create("Eye").Add<Camera>().Transform.Place(new(0, 50, 0), Rotations.Euler(90, 0, 0));
        scene.Create("Ground").Add<BoxCollider>(c => c.Size = new(100, 2, 100));
        var placed = scene.Create("Placed").Transform;
        scene.Create("Hand").Add<PlaceWaveObjectExample>(p => p.wavePointTransfrom = placed);
        host.Step(0.02f);
        host.Input.Post(InputEvent.PointerMoved(new(500, 300), default));
        host.Step(0.02f);
        // Moving the pointer without pressing a button must leave the object where it is.
        Assert.Equal(Vector3.Zero, placed.Position);
        host.Input.Post(InputEvent.PointerDown(new(500, 300)));
        host.Step(0.02f);
        // The ground box is 2 m high and centred on the origin, so its top is at Y = 1. The
        // pointer is 100 pixels right of the middle and at half height, which gives a positive X
        // and Z = 0.
        Assert.Equal((1, 0), (MathF.Round(placed.Position.Y, 2), MathF.Round(placed.Position.Z, 2)));
        Assert.InRange(placed.Position.X, 5, 20);
    }
}
