namespace Streethaul.Content.Samples;

/// <summary>A wooden ramp that ends in the air, three metres above the ground.</summary>
static class Ramp
{
    const float Width = 5, Height = 3, Run = 9, Top = 4, Thickness = 0.16f; // metres

    static readonly Color wood = Color.Hex("a9825a"), worn = Color.Hex("9a7450"), beam = Color.Hex("6f5138");

    static readonly Mesh mesh = Build();

    /// <param name="foot">Position of its lower end.</param>
    /// <param name="yaw">Direction in which the ramp leads up, in degrees.</param>
    public static void Add(SceneObject parent, Vector3 foot, float yaw)
    {
        var o = parent.Scene.Create("Ramp", parent);
        o.Layer = Layers.Ground;
        o.Transform.Place(foot, Rotations.Yaw(yaw));
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Plain;
        });

        var slope = o.Scene.Create("Slope", o);
        slope.Layer = Layers.Ground;
        slope.Transform.LocalRotation = Rotations.Look(new Vector3(0, Height, Run));
        var length = new Vector2(Run, Height).Length();
        slope.Add<BoxCollider>(c =>
        {
            c.Center = new(0, -0.5f, length / 2);
            c.Size = new(Width, 1, length);
        });
        o.Add<BoxCollider>(c =>
        {
            c.Center = new(0, Height / 2, Run + Top / 2);
            c.Size = new(Width, Height, Top);
        });

        // Without this obstacle, people would plan routes through the ramp.
        o.Add<NavigationObstacle>(n =>
        {
            n.Center = new(0, Height / 2, (Run + Top) / 2);
            n.Size = new(Width, Height, Run + Top);
            n.Carving = true;
        });
    }

    static Mesh Build()
    {
        const float half = Width / 2;
        var m = new MeshBuilder();
        const int planks = 18;
        for (var i = 0; i < planks; i++)
        {
            Vector3 from = At(i / (float)planks), to = At((i + 0.94f) / planks);
            Plank(m, from, to, i % 3 == 1 ? worn : wood);
        }
        for (var i = 0; i < 8; i++)
            Plank(m, new(0, Height, Run + i * Top / 8), new(0, Height, Run + (i + 0.94f) * Top / 8), i % 3 == 2 ? worn : wood);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            var x = side * (half - 0.1f);
            for (var i = 1; i <= 3; i++)
                Post(m, x, Run * i / 3 - 0.1f, Height * i / 3);
            Post(m, x, Run + Top - 0.12f, Height);
            m.Rod(new(x, 0.2f, Run * 2 / 3), new(x, Height - 0.3f, Run), 0.05f, 0.05f, 5, beam);
            m.Rod(new(x, 0.2f, Run), new(x, Height - 0.3f, Run + Top - 0.1f), 0.05f, 0.05f, 5, beam);
        }
        m.Box(new(-half + 0.15f, 0, Run + 0.05f), new(half - 0.15f, Height - Thickness, Run + Top - 0.15f), Color.Hex("5d6168"));
        return m.ToMesh("Ramp");

        static Vector3 At(float share) => new(0, Height * share, Run * share);

        static void Post(MeshBuilder m, float x, float z, float top) =>
            m.Box(new(x - 0.08f, 0, z - 0.08f), new(x + 0.08f, top - Thickness, z + 0.08f), beam);
    }

    static void Plank(MeshBuilder m, Vector3 from, Vector3 to, Color color)
    {
        Vector3 side = new(Width / 2, 0, 0), down = new(0, -Thickness, 0);
        m.Quad(from - side, to - side, to + side, from + side, color);
        m.Quad(from - side, from + side, from + side + down, from - side + down, color);
        m.Quad(to - side, to - side + down, to + side + down, to + side, color);
        m.Quad(from - side, from - side + down, to - side + down, to - side, beam);
        m.Quad(from + side, to + side, to + side + down, from + side + down, beam);
    }
}
