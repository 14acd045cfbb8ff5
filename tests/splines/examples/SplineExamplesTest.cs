/*
 * Runs example components for traffic, trains, pipes, terrain walls and loops in a host, and
 * checks what has become of them after some simulated seconds. Each test loads a scene, adds an
 * example with its settings, advances time through Run and reads the state of the example or its
 * splines. Straight builds roads, and box is the template given to examples that create objects.
 * Where vehicles or runners choose at random, the host gets a seed and is made repeatable, so that
 * the expected ranges meet the same choices on each run.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Splines;
using Streethaul.Splines.Examples;
using Streethaul.Splines.Examples.Traffic;
using Xunit;

namespace Streethaul.Tests;

public class SplineExamplesTest
{
    static readonly Template box = new("Box", o => o.Add<MeshRenderer>(r => r.Mesh = new Mesh
    {
        Positions = [new(0, 0, -1), new(0, 1, -1), new(0, 0, 1), new(0, 1, 1)],
        Triangles = [0, 1, 2, 2, 1, 3],
        Bounds = new(new(0, 0.5f, 0), new(0, 1, 2)),
    }));

    /// <summary>
    /// One direction, from the first anchor to the last, serves the handles of all segments, 2 m to
    /// each side. The course is therefore straight only if the anchors lie on one line.
    /// </summary>
    static Spline Straight(Scene scene, params ReadOnlySpan<Vector3> anchors)
    {
        var spline = scene.Create("Spline").Add<Spline>();
        var along = (anchors[^1] - anchors[0]).Normalized() * 2;
        foreach (var anchor in anchors)
            spline.CreateStaticSegment(anchor, anchor + along, anchor - along, Space.World);
        spline.RebuildCache();
        return spline;
    }

    /// <summary>
    /// Fails on a logged error too, so trouble inside a component is noticed even if the values
    /// that a test reads are right.
    /// </summary>
    static void Run(Host host, float seconds)
    {
        host.StepFor(seconds);
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void A_spline_that_was_closed_cut_and_joined_is_as_before()
    {
        using var host = new Host();
        var scene = host.Load("Test", static _ => { });
        List<Transform> anchors = [];
        foreach (var (place, yaw) in (ReadOnlySpan<(Vector3, float)>)
        [
            (new(0, 0, 0), 180), (new(0, 0, 30), 180), (new(30, 0, 30), 0), (new(30, 0, 0), 0)
        ])
        {
            anchors.Add(scene.Create("Anchor").Transform);
            anchors[^1].Place(place, Rotations.Yaw(yaw));
        }
        var example = scene.Create("Example").Add<CreateJoinSpliteLoopSpline>(c =>
        {
            c.anchors = anchors;
            c.template = box;
            c.speed = 20;
            c.delay = 1;
        });
        Run(host, 0.5f);
        var length = example.spline.Length;

        // 3.5 s after the start the ring is cut and two splines exist; a second later they are one
        // again and the example is IDLE.
        Run(host, 3);
        Assert.Equal(2, HandleRegistry.GetSplinesUnsafe.Count);
        Run(host, 1);

        Assert.Equal(CreateJoinSpliteLoopSpline.State.IDLE, example.state);
        Assert.Single(HandleRegistry.GetSplinesUnsafe);
        Assert.Equal(4, example.spline.SegmentCount);
        Assert.Equal(length, example.spline.Length, 0.01f);
    }

    [Fact]
    public void Runners_take_both_branches_of_a_fork_and_start_again_at_the_end()
    {
        using var host = new Host { Random = new SeededRandom(3), IsRepeatable = true };
        var scene = host.Load("Test", static _ => { });
        var main = Straight(scene, new(0, 0, 0), new(0, 0, 20), new(0, 0, 40));
        var side = Straight(scene, new(0, 0, 20), new(20, 0, 20));
        main.GetSegmentAtIndex(1).AddSegmentLink(side.GetSegmentAtIndex(0));
        var first = scene.Create(box);
        main.CreateFollower(first, Vector3.Zero, Quaternion.Identity);
        scene.Create("Example").Add<LinkCrossing>(l =>
        {
            l.startSpline = main;
            l.go = first;
            l.template = box;
            l.amount = 12;
            l.speed = 5;
        });

        var mostOnSide = 0;
        var leastOnSide = 12;
        for (var second = 0; second < 40; second++)
        {
            Run(host, 1);
            // The sum shows that no runner is lost or doubled when it changes street or starts
            // again. The first one, made by hand, is among the 12.
            Assert.Equal(12, main.RootSplineObjectCount + side.RootSplineObjectCount);
            mostOnSide = Math.Max(mostOnSide, side.RootSplineObjectCount);
            // The side street is empty at the start, which would make the minimum 0 at once. After
            // the early seconds, a low minimum shows that runners also leave it again.
            if (second > 10)
                leastOnSide = Math.Min(leastOnSide, side.RootSplineObjectCount);
        }
        Assert.InRange(mostOnSide, 2, 11);
        Assert.InRange(leastOnSide, 0, 6);
    }

    [Fact]
    public void The_wall_of_a_terrain_closes_its_sides_and_follows_only_its_own_terrain()
    {
        using var host = new Host();
        var scene = host.Load("Test", static _ => { });
        Terrain Ground() => scene.Create("Terrain").Add<Terrain>(t =>
        {
            t.Size = new(40, 10, 20);
            t.Material = new Material(Shaders.Lit);
        });
        var terrain = Ground();
        var other = Ground();
        // Nine values form a grid of 3 by 3 heights, as parts of the terrain's height of 10, so 1
        // puts the ground at y 10.
        terrain.SetHeights(3, [1, 1, 1, 1, 1, 1, 1, 1, 1]);
        var wall = scene.Create("Wall").Add<TerrainWall>(w =>
        {
            w.terrain = terrain;
            w.Material = new Material(Shaders.Lit);
        });
        Run(host, 0.1f);
        var mesh = wall.Get<MeshRenderer>()!.Mesh!;
        Assert.Equal(Bounds.FromMinMax(new(0, -50, 0), new(40, 10, 20)), mesh.Bounds);
        // A normal points outwards if it agrees with the way from the terrain's middle, x 20 and z
        // 10, to its vertex.
        for (var i = 0; i < mesh.Positions.Length; i++)
            Assert.True(Vector3.Dot(mesh.Positions[i] - new Vector3(20, mesh.Positions[i].Y, 10), mesh.Normals[i]) > 0);

        var built = mesh.Version;
        other.SetHeights(3, new float[9]);
        Run(host, 0.1f);
        // An unchanged version means that the mesh was not written again for the other terrain.
        Assert.Equal(built, mesh.Version);

        // The middle stays at full height while the border falls to half, so the wall, which
        // stands along the border, must end at y 5 and not at 10.
        terrain.SetHeights(3, [0.5f, 0.5f, 0.5f, 0.5f, 1, 0.5f, 0.5f, 0.5f, 0.5f]);
        wall.endYPoint = -20;
        Run(host, 0.1f);
        Assert.Equal(Bounds.FromMinMax(new(0, -20, 0), new(40, 5, 20)), mesh.Bounds);
    }

    [Fact]
    public void Cars_queue_at_a_red_light_and_all_pass_at_green()
    {
        using var host = new Host { Random = new SeededRandom(1), IsRepeatable = true };
        var scene = host.Load("Test", static _ => { });
        var road = Straight(scene, new(0, 0, 0), new(0, 0, 200));
        var post = scene.Create("Light");
        road.CreateFollower(post, new(0, 0, 190), Quaternion.Identity);
        var light = post.Add<TrafficLight>(l =>
        {
            l.state = TrafficLight.State.RED;
            l.redLightTime = 40;
            l.greenLightTime = 60;
        });
        var traffic = scene.Create("Traffic").Add<TrafficHandler>(t =>
        {
            t.splines = [road];
            t.templates = [box];
            t.totalVechicles = 5;
            t.minSpeed = 10;
            t.maxSpeed = 14;
            t.minDistanceBetweenVechicles = 4;
            t.maxDistanceBetweenVechicles = 6;
        });
        Run(host, 39);
        var queue = traffic.Vechicles.Select(v => v.localSplinePosition.Z).Order().ToArray();
        Assert.InRange(queue[^1], 183, 186.5f);
        for (var i = 1; i < queue.Length; i++)
            Assert.InRange(queue[i] - queue[i - 1], 4.9f, 8);

        Run(host, 8);
        Assert.Equal(TrafficLight.State.GREEN, light.state);
        // The first car waited beyond 183, so a z below 180 shows that it has passed the light and
        // begun the road again.
        Assert.All(traffic.Vechicles, v => Assert.True(v.localSplinePosition.Z < 180));
    }

    [Fact]
    public void All_cars_of_a_train_take_the_same_branch_as_the_first()
    {
        using var host = new Host { Random = new SeededRandom(1), IsRepeatable = true };
        var scene = host.Load("Test", static _ => { });
        var main = Straight(scene, new(0, 0, 0), new(0, 0, 50), new(0, 0, 400));
        var side = Straight(scene, new(0, 0, 50), new(0, 0, 400));
        main.GetSegmentAtIndex(1).AddSegmentLink(side.GetSegmentAtIndex(0));
        var trains = Enumerable.Range(0, 8).Select(_ => new Train { speed = 10 }).ToList();
        // The highest z is added first, so cars[0] leads at 23, followed by cars at 14 and 5.
        foreach (var train in trains)
            for (var car = 2; car >= 0; car--)
                train.cars.Add(main.CreateFollower(scene.Create(box), new(0, 0, 5 + 9 * car), Quaternion.Identity));
        scene.Create("Trains").Add<TrainHandler>(t => t.trains = trains);
        Run(host, 10);
        // In 10 s at 10 m/s the cars travel 100 m, which takes even the last one past the fork at
        // 50. Both branches lie on the same course from there, so only SplineParent tells which
        // one a car has taken.
        Assert.All(trains, train =>
        {
            Assert.Single(train.cars.Select(car => car.SplineParent).Distinct());
            Assert.Equal(9, train.cars[0].localSplinePosition.Z - train.cars[1].localSplinePosition.Z, 0.01f);
            Assert.Equal(9, train.cars[1].localSplinePosition.Z - train.cars[2].localSplinePosition.Z, 0.01f);
        });
        Assert.Equal(2, trains.Select(train => train.cars[0].SplineParent).Distinct().Count());
    }

    [Fact]
    public void Pipes_can_be_closed_and_joined_but_never_cross_another()
    {
        using var host = new Host();
        var scene = host.Load("Test", static _ => { });
        VisibleWorld.Of(host).WindowSize = new(1000, 1000);
        var camera = scene.Create("Camera").Add<Camera>();
        var handler = scene.Create("Pipes").Add<PipelineHandler>(h =>
        {
            h.gridSize = 2;
            h.distanceThreshold = 2.5f;
            h.splineResolution = 500;
            h.indicatorTemplateIdle = h.indicatorTemplateCreating = h.indicatorTemplateCantCreate = h.indicatorTemplateClick = box;
            h.coverTemplate = h.holderTemplate = box;
            h.pipeObjects = [new() { template = box }];
        });
        var mouse = handler.Object.Add<MouseOnGround>(m => m.Eye = camera);
        // The posted move is read during the first Run, so Mouse.Position is up to date when the
        // button goes down. Press and release fall into separate frames.
        void Click(float x, float z)
        {
            mouse.PointAt(new(x, 0, z));
            Run(host, 0.1f);
            host.Input.Post(InputEvent.PointerDown(host.Input.Mouse.Position));
            Run(host, 0.02f);
            host.Input.Post(InputEvent.PointerUp(host.Input.Mouse.Position));
            Run(host, 0.1f);
        }

        // The fifth click hits the first point again, which closes the pipe and ends the drawing
        // without Escape.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(0, 0), (20, 0), (20, 20), (0, 20), (0, 0)])
            Click(x, z);
        Assert.Equal(PipelineHandler.State.IDLE, handler.state);
        var ring = Assert.Single(handler.Pipelines);
        Assert.Equal(Pipeline.SegmentType.NONE, ring.Hovering(Vector3.Zero));

        Click(-10, 10);
        // The piece from x -10 to 10 would cross the ring's side at x 0, so this click does not
        // fix it: there are still two segments, the start and the end being placed.
        Click(10, 10);
        Assert.Equal(2, handler.Pipelines[1].spline.SegmentCount);
        host.Input.Post(InputEvent.KeyDown(Key.Escape));
        Run(host, 0.1f);
        Assert.Single(handler.Pipelines); // the first piece can't stay across another pipe

        Click(-10, 10);
        Click(-10, 30);
        // Clear of the ring, the click fixes the piece and begins the next one, which adds a third
        // segment.
        Assert.Equal(3, handler.Pipelines[1].spline.SegmentCount);
        host.Input.Post(InputEvent.KeyDown(Key.Escape));
        Run(host, 0.1f);

        Click(-30, 30);
        // The click lands on the open end of the second pipe, so the two are joined and drawing
        // ends. The joint then no longer counts as an end that can be hovered.
        Click(-10, 30);
        Assert.Equal(PipelineHandler.State.IDLE, handler.state);
        Assert.Equal(Pipeline.SegmentType.NONE, handler.Pipelines[1].Hovering(new(-10, 0, 30)));
    }

    /// <summary>Moves the mouse pointer to where a point on the ground is visible.</summary>
    sealed class MouseOnGround : SceneComponent
    {
        public Camera Eye = null!;

        /// <summary>
        /// Looks straight down from a height of 100, so that each ground point used here has its
        /// own place on the screen. The move is only posted; it takes effect when the host runs on.
        /// </summary>
        public void PointAt(Vector3 ground)
        {
            Eye.Transform.Place(new(0, 100, 10), Rotations.Look(-Vector3.UnitY, Vector3.UnitZ));
            var seen = Eye.WorldToScreen(ground);
            Host.Input.Post(InputEvent.PointerMoved(new(seen.X, seen.Y), default));
        }
    }
}
