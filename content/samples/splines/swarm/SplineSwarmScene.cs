/*
 * Sets up a whirlwind round one upright spline. AddTornado creates the spline, bends the funnel
 * mesh along it and adds the handler of the flying instances; Fill then adds the components that
 * move the whirlwind and the camera. Both the funnel and the spline take their height from the
 * same constant, so they stay matched when it changes.
 */
using Streethaul.Splines;
using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>A whirlwind that carries more and more leaves and planks upwards.</summary>
static class SplineSwarmScene
{
    const float Height = 64;

    public static void Fill(Scene scene)
    {
        var camera = SplineStage.Add(scene, "spline-swarm");
        camera.Transform.Position = new(0, 13, -92);
        ValleyGround.Add(scene);
        var point = SplineBuilder.Marker(scene, "Tornado point", Vector3.Zero, Vector3.UnitZ);
        var tornado = AddTornado(scene);
        tornado.Object.Add<MoveRotateTornado>(m =>
        {
            m.tornadoPoint = point;
            m.rotationSpeed = 140;
        });
        camera.Object.Add<TornadoCamera>(c =>
        {
            c.spline = tornado;
            c.splineLookAtTime = 0.4f;
            c.speed = 0.3f;
        });
    }

    static Spline AddTornado(Scene scene)
    {
        var spline = scene.Create("Tornado").Add<Spline>();
        for (var i = 0; i < 6; i++)
        {
            // Each point is turned by 1.3 radians from the one before and lies 0.7 m further from
            // the axis. The spline so winds from the origin to a point 3.5 m off the axis at a
            // height of 64 m. All points face upwards, which is the direction of the spline.
            var (sin, cos) = MathF.SinCos(i * 1.3f);
            spline.CreateSegment(
                new(sin * i * 0.7f, Height * i / 5, cos * i * 0.7f),
                4, 4,
                Rotations.Look(Vector3.UnitY, Vector3.UnitZ),
                Space.Self);
        }
        // Stays behind the loop, so that the cache covers all six points before the funnel is
        // attached.
        spline.RebuildCache();
        spline.Object.Add<TornadoEffect>(e => e.effectSpeed = 1);
        spline.CreateDeformation(scene.Create(SplineBuilder.Shown("Funnel", Funnel())), Vector3.Zero, Quaternion.Identity);
        spline.Object.Add<InstanceHandler>(h =>
        {
            h.speed = 11;
            h.ranOffset = 7;
            h.limit = 50000;
            // Each entry pairs a mesh with its list of materials. Three of the four are leaves,
            // which differ only in colour.
            h.instances =
            [
                new(Leaf("75a850"), [CityMaterials.Plain]),
                new(Leaf("e8b23a"), [CityMaterials.Plain]),
                new(Leaf("d8743a"), [CityMaterials.Plain]),
                new(Plank(), [CityMaterials.Plain])
            ];
        });
        scene.Create("Count").Add<InstanceCountUi>(c => c.fpsUpdateInterval = 0.25f);
        return spline;
    }

    /// <summary>The funnel consists of ribs of dust, and is wider towards the top.</summary>
    static Mesh Funnel()
    {
        var m = new MeshBuilder();
        var rings = new Ring[33];
        for (var i = 0; i < rings.Length; i++)
        {
            // Runs from 0 to 1 over the 33 rings. The radius grows with its square, and odd rings
            // are 0.5 m wider and a little darker, which makes the ribs. Ring 16 has a radius of
            // 3.95 m, ring 17 about 4.8 m and the top one 12.2 m.
            var share = i / (rings.Length - 1f);
            rings[i] = new(
                1.2f + 11 * share * share + (i % 2 == 0 ? 0 : 0.5f),
                share * Height,
                Color.Lerp(Color.Hex("a99b86"), Color.Hex("d5dbe0"), share) * (i % 2 == 0 ? 1 : 0.93f));
        }
        // The rings are stacked along y. The rotation lays them along z, the axis that follows the
        // spline when the mesh is bent.
        m.Lathe(rings, 18, Matrix4x4.CreateRotationX(MathF.PI / 2));
        return m.ToMesh("Funnel");
    }

    static Mesh Leaf(string color)
    {
        var m = new MeshBuilder();
        m.Lump(Vector3.Zero, new(0.5f, 0.08f, 0.8f), Color.Hex(color), 1, 0);
        return m.ToMesh("Leaf");
    }

    static Mesh Plank()
    {
        var m = new MeshBuilder();
        m.Box(new(-0.15f, -0.05f, -1), new(0.15f, 0.05f, 1), Palette.Wood);
        return m.ToMesh("Plank");
    }
}
