/*
 * Fills a scene with a valley and examples of splines: a tram, arches, a caterpillar, a hose, a
 * boardwalk and beetle paths. Fill calls one method after another, and these place markers and
 * models and pass them to components, which do the work while the scene runs. Two results are
 * handed on: the sunflowers watch the tram's first carriage, and the moles use the beetles' main
 * path. The tram and the paths must therefore be made before them.
 */
using Streethaul.Splines;
using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>
/// A valley with examples of splines that are created, cut and moved automatically. The camera moves from one to the next.
/// </summary>
static class SplinesScene
{
    /// <summary>
    /// These centres are used both to build an example and to aim the camera at it, so an example
    /// that is moved by its centre is still looked at in the tour.
    /// </summary>
    static readonly Vector3
        caterpillarRing = new(46, 0, 34), hose = new(-42, 0, 44), beetles = new(38, 0, -28);

    public static void Fill(Scene scene)
    {
        var camera = SplineStage.Add(scene, "splines");
        ValleyGround.Add(scene);
        AddTour(scene, camera);
        var tram = ValleyRailway.Add(scene);
        AddSunflowers(scene, tram);
        AddArches(scene);
        AddCaterpillar(scene);
        AddHose(scene);
        AddBoardwalk(scene);
        var path = BeetlePaths.Add(scene, beetles);
        AddMoles(scene, path);
        ValleySky.Add(scene);
    }

    static void AddTour(Scene scene, Camera camera)
    {
        // The boardwalk and the sunflowers are viewed from fixed coordinates, so their views have
        // to be changed by hand when they move. The camera's place for the caterpillar is fixed
        // too; only the point it looks at follows the ring.
        ReadOnlySpan<(Vector3 Place, Vector3 LookAt)> views =
        [
            (new(-196, 92, -216), new(8, -16, 0)), (new(2, 3, -66), new(-1, 3.2f, 0)),
            (new(30, 17, 4), caterpillarRing), (hose + new Vector3(6, 7, -27), hose + new Vector3(0, 4, 0)),
            (new(-14, 13, -62), new(-48, 0, -28)), (beetles + new Vector3(-8, 13, -27), beetles), (new(-9, 4.2f, -60), new(2, 1.6f, -76)),
        ];
        var points = new List<Transform>();
        foreach (var (place, lookAt) in views)
            points.Add(SplineBuilder.Marker(scene, "View", place, lookAt));
        camera.Object.Add<CameraTour>(t =>
        {
            t.cameraPoints = points;
            t.idleSpeed = 0.4f;
            t.idleTime = 5;
            t.transitionTime = 2;
        });
    }

    static void AddSunflowers(Scene scene, Transform tram)
    {
        for (var i = 0; i < 16; i++)
        {
            var flower = Parts.AddMesh(scene.Create("Sunflower"), ValleyModels.Sunflower, CityMaterials.Plain);
            // The remainder i * 3 % 4 gives 0, 3, 2, 1 in turn, so the flowers stand at z -70,
            // -67.3, -68.2 and -69.1. The row looks uneven but is the same each time.
            flower.Transform.Position = new(-15 + i * 2, 2 + 0.25f * (i * 5 % 3), -70 + 0.9f * (i * 3 % 4));
            flower.Add<LookAt>(l => l.target = tram);
        }
    }

    /// <summary>Each arch is a spline with flowers along it.</summary>
    static void AddArches(Scene scene)
    {
        var garlands = Array.ConvertAll(
            ["f28ab2", "ffffff", "ffc646"],
            hex => SplineBuilder.Shown("Garland", ValleyModels.Garland(Color.Hex(hex))));
        var made = 0;
        // This code runs for each arch, while the counter outside it goes on. The first three
        // arches get different garlands, and the fourth gets the first garland again.
        var arch = new Template("Arch", o =>
        {
            const float half = 4, height = 5.5f, round = 2.6f;
            var spline = o.Add<Spline>();
            // The spline goes up at -x, over the top towards +x and down at +x. The second vector
            // of each rotation points away from the inside of the arch, so the garland doesn't
            // twist on its way. The feet are at -0.3, so that they end a little below the arch's
            // origin.
            spline.CreateSegment(new(-half, -0.3f, 0), round, round, Rotations.Look(Vector3.UnitY, -Vector3.UnitX), Space.Self);
            spline.CreateSegment(new(0, height, 0), round, round, Rotations.Look(Vector3.UnitX, Vector3.UnitY), Space.Self);
            spline.CreateSegment(new(half, -0.3f, 0), round, round, Rotations.Look(-Vector3.UnitY, Vector3.UnitX), Space.Self);
            spline.Lay(garlands[made++ % garlands.Length]);
        });
        scene.Create("Arches").Add<CreateSplinesWithTemplates>(c =>
        {
            c.template = arch;
            c.amount = 11;
            c.spawnDelay = 0.8f;
            c.distanceBetween = 8;
        });
    }

    static void AddCaterpillar(Scene scene)
    {
        const float radius = 15;
        var anchors = new List<Transform>();
        for (var i = 0; i < 4; i++)
        {
            // The anchors are a quarter of a turn apart, and each looks along the tangent of the
            // circle. For i = 0, sin is 0 and cos is 1: the anchor is 15 from the centre in +z and
            // looks towards -x. For i = 1 it is 15 away in +x and looks towards +z.
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2);
            var place = caterpillarRing + new Vector3(sin * radius, 0.25f, cos * radius);
            anchors.Add(SplineBuilder.Marker(scene, "Anchor", place, place - new Vector3(cos, 0, -sin)));
            anchors[^1].Object.Add<Visualizer>();
        }
        var caterpillar = SplineBuilder.Shown("Caterpillar", ValleyModels.Caterpillar);
        scene.Create("Cut and joined").Add<CreateJoinSpliteLoopSpline>(c =>
        {
            c.anchors = anchors;
            c.template = caterpillar;
            c.speed = 8;
            c.tangentDistance = 8;
        });
    }

    /// <summary>The top of the hose moves from marker to marker.</summary>
    static void AddHose(Scene scene)
    {
        var spline = SplineBuilder.Through(
            scene,
            "Hose",
            [hose + new Vector3(-15, -2, 0), hose + new Vector3(0, 7, 0), hose + new Vector3(15, -2, 0)]);
        // Both ends are 2 below the valley floor. With tangents straight up at one end and
        // straight down at the other, the hose leaves the ground and enters it again vertically.
        spline.GetSegmentAtIndex(0).SetTangentDirection(Vector3.UnitY);
        spline.GetSegmentAtIndex(2).SetTangentDirection(-Vector3.UnitY);
        spline.Lay(SplineBuilder.Shown("HosePiece", ValleyModels.Hose));
        var points = new List<Transform>();
        foreach (var place in (ReadOnlySpan<Vector3>)[new(-4, 9, -7), new(5, 4.5f, 5), new(0, 12, 0), new(6, 6, -6)])
        {
            points.Add(SplineBuilder.Marker(scene, "Marker", hose + place, hose + place - Vector3.UnitX));
            points[^1].Object.Add<Visualizer>();
        }
        spline.Object.Add<MoveSpline>(m =>
        {
            // Segment 1 is the top of the hose. The ends, 0 and 2, aren't given to the component,
            // so they stay in the ground.
            m.segment = 1;
            m.speed = 0.4f;
            m.distanceToTangents = 6;
            m.points = points;
        });
    }

    static void AddBoardwalk(Scene scene)
    {
        var points = new List<Transform>();
        // The second vector is a direction, not a place. It is added to the place because Marker
        // expects a point to look at.
        foreach (var (place, along) in (ReadOnlySpan<(Vector3, Vector3)>)
            [
                (new(-22, 0, -54), new(-1, 0, 0)), (new(-50, 0, -44), new(-1, 0, 0.8f)),
                (new(-60, 0, -14), new(0.3f, 0, 1)), (new(-34, 0, 2), new(1, 0, 0.2f))
            ])
        {
            points.Add(SplineBuilder.Marker(scene, "Marker", place, place + along));
            points[^1].Object.Add<Visualizer>();
        }
        scene.Create("Boardwalk").Add<CreateSplines>(c =>
        {
            c.splinePoints = points;
            c.template = SplineBuilder.Shown("Boardwalk", ValleyModels.Boardwalk);
            c.tangentDistance = 10;
        });
    }

    static void AddMoles(Scene scene, Spline path)
    {
        for (var i = 0; i < 5; i++)
        {
            var mole = Parts.AddMesh(scene.Create("Mole"), ValleyModels.Mole, CityMaterials.Plain);
            // A mole starts 20 below the valley floor, where the ground hides it.
            mole.Transform.Position = new(0, -20, 0);
            mole.Add<NearestPoint>(n =>
            {
                n.spline = path;
                n.spawnRange = 50;
            });
            mole.Add<NearestPointSimple>(n => n.spline = path);
        }
    }
}
