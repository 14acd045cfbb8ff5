/*
 * Builds each model once into a shared mesh: a static property hands one of the Add methods to
 * MeshBuilder.Build, and that method fills the builder with boxes and turned profiles. The models
 * stand on y = 0 and are measured in metres round their own origin, so whoever shows them decides
 * on the place. Only the shelf uses random numbers, and these have a fixed seed.
 */
namespace Streethaul.Content;

/// <summary>Furniture and tools of a workshop. Each model has its back at -z and its front at +z.</summary>
static class GarageThings
{
    /// <summary>
    /// Keep these above the meshes, whose initialisers run afterwards and read them.
    /// </summary>
    static readonly Color red = Color.Hex("c8483f"), green = Color.Hex("2f8f83"), yellow = Color.Hex("e0ac34"),
        carton = Color.Hex("bfa27a"), blue = Color.Hex("2f6fa8");

    public static Mesh Shelf { get; } = MeshBuilder.Build("Shelf", AddShelf);
    public static Mesh Workbench { get; } = MeshBuilder.Build("Workbench", AddWorkbench);
    public static Mesh ToolCabinet { get; } = MeshBuilder.Build("ToolCabinet", AddToolCabinet);
    public static Mesh Tyres { get; } = MeshBuilder.Build("Tyres", AddTyres);
    public static Mesh Drums { get; } = MeshBuilder.Build("Drums", AddDrums);
    public static Mesh Bay { get; } = MeshBuilder.Build("Bay", AddBay);

    static void AddShelf(MeshBuilder m)
    {
        // The goods depend on the order of the calls to random as well as on the seed. One more
        // call, or one fewer, changes all goods after it.
        var random = new Random(8);
        Color[] goods = [Palette.Wood, red, yellow, green, carton, carton, blue];
        foreach (var x in (ReadOnlySpan<float>)[-1.9f, 0, 1.9f])
            foreach (var z in (ReadOnlySpan<float>)[0.05f, 0.85f])
                m.Box(new(x - 0.04f, 0, z - 0.04f), new(x + 0.04f, 3, z + 0.04f), Palette.Pole);
        // Makes boards at 0.25, 1.15 and 2.05 m. Goods are at most 0.65 m high, so they fit into
        // the 0.83 m below the next board.
        for (var y = 0.25f; y < 2.9f; y += 0.9f)
        {
            m.Box(new(-1.9f, y - 0.07f, 0), new(1.9f, y, 0.9f), Color.Hex("d9772e"));
            for (var x = -1.8f; x < 1.35f;)
            {
                var size = new Vector3(
                    0.35f + random.NextSingle() * 0.35f,
                    0.25f + random.NextSingle() * 0.4f,
                    0.5f + random.NextSingle() * 0.2f);
                m.Box(new(x, y, 0.12f), new Vector3(x, y, 0.12f) + size, goods[random.Next(goods.Length)]);
                // The loop has no step of its own. Moving on by the box's width and a gap of 0.06
                // to 0.21 m keeps the goods from overlapping.
                x += size.X + 0.06f + random.NextSingle() * 0.15f;
            }
        }
    }

    static void AddWorkbench(MeshBuilder m)
    {
        m.Box(new(-1.7f, 0.88f, 0), new(1.7f, 1, 0.85f), Palette.Wood, 0.02f);
        m.BoxPair(new(1.45f, 0, 0.08f), new(1.6f, 0.88f, 0.78f), Palette.Pole);
        // Drawers are 0.2 m high in steps of 0.24 m. The top one ends at 0.82 m, just under the
        // worktop at 0.88 m.
        for (var drawer = 0; drawer < 3; drawer++)
            m.Box(new(-0.4f, 0.14f + drawer * 0.24f, 0.1f), new(0.5f, 0.34f + drawer * 0.24f, 0.8f), blue);
        m.Box(new(-1.65f, 1.3f, 0), new(1.65f, 2.35f, 0.05f), Color.Hex("d8d2c4"));
        AddTools(m);
        m.Box(new(0.9f, 1, 0.35f), new(1.25f, 1.22f, 0.6f), Color.Hex("4f7f5f"), 0.03f);
        m.Box(new(-1.3f, 1, 0.3f), new(-0.7f, 1.28f, 0.62f), red, 0.03f);
    }

    /// <summary>Adds a board with spanners ordered by size, hammers and saws.</summary>
    static void AddTools(MeshBuilder m)
    {
        // The board itself comes from AddWorkbench, and its front at z = 0.05 is where all tools
        // start. The spanners share their upper end at 2.2 m and shrink from 0.72 to 0.37 m.
        for (var i = 0; i < 8; i++)
        {
            var x = -1.45f + i * 0.16f;
            var length = 0.72f - i * 0.05f;
            m.Box(new(x, 2.2f - length, 0.05f), new(x + 0.05f, 2.2f, 0.08f), Palette.Steel);
            m.Box(new(x - 0.03f, 2.14f, 0.05f), new(x + 0.08f, 2.26f, 0.085f), Palette.Steel);
        }
        for (var i = 0; i < 3; i++)
        {
            var x = 0.15f + i * 0.3f;
            m.Box(new(x, 1.5f, 0.05f), new(x + 0.05f, 2.1f, 0.09f), Palette.Wood);
            m.Box(new(x - 0.08f, 2.06f, 0.05f), new(x + 0.13f, 2.2f, 0.13f), Palette.Dark);
        }
        m.Box(new(1.05f, 1.5f, 0.05f), new(1.5f, 1.72f, 0.07f), Palette.Rim);
        m.Box(new(1.05f, 1.72f, 0.05f), new(1.2f, 1.9f, 0.09f), red);
    }

    static void AddToolCabinet(MeshBuilder m)
    {
        m.Box(new(-0.45f, 0.12f, 0), new(0.45f, 1.15f, 0.6f), red, 0.03f);
        for (var drawer = 0; drawer < 5; drawer++)
            m.Box(new(-0.36f, 0.28f + drawer * 0.17f, 0.6f), new(0.36f, 0.32f + drawer * 0.17f, 0.63f), Palette.Rim);
        // The feet end at 0.12 m, where the cabinet's body begins.
        foreach (var z in (ReadOnlySpan<float>)[0.1f, 0.42f])
            m.BoxPair(new(0.32f, 0, z), new(0.42f, 0.12f, z + 0.1f), Palette.Dark);
    }

    static void AddTyres(MeshBuilder m)
    {
        // A tyre is 0.27 m high and the step is 0.3 m, so a narrow gap separates them. Every
        // second one is shifted by 0.04 m, which makes the stack look uneven.
        foreach (var (x, count) in (ReadOnlySpan<(float, int)>)[(-0.6f, 4), (0.55f, 3)])
            for (var i = 0; i < count; i++)
                AddLyingTyre(m, new(x + 0.04f * (i % 2), i * 0.3f, 0.6f));
        var leaning = new MeshBuilder();
        AddLyingTyre(leaning, default);
        // The tyre is tilted about the origin first and moved afterwards; the other order would
        // swing it away from its place. Tilting lowers its rim by about 0.52 * sin 74° = 0.5 m,
        // which the lift of 0.5 m makes up for.
        m.Add(leaning, Matrix4x4.CreateRotationX(Rotations.Radians(74)) * Matrix4x4.CreateTranslation(1.8f, 0.5f, 0.5f));
    }

    /// <summary>
    /// Each point gives a radius, a height and a colour. The profile ends where it starts and never
    /// comes closer to the axis than 0.3 m, so the hole stays open.
    /// </summary>
    static void AddLyingTyre(MeshBuilder m, Vector3 at) => m.Lathe(
    [
        new(0.3f, 0.27f, Palette.Tyre), new(0.3f, 0, Palette.Tyre), new(0.48f, 0, Palette.Tyre), new(0.52f, 0.07f, Palette.Tyre * 1.3f),
        new(0.52f, 0.2f, Palette.Tyre * 1.3f), new(0.48f, 0.27f, Palette.Tyre * 1.15f), new(0.3f, 0.27f, Palette.Tyre),
    ], 14, at);

    static void AddDrums(MeshBuilder m)
    {
        // The middles are at least 0.67 m apart, more than the 0.6 m of a drum's width, so no two
        // drums touch.
        foreach (var (x, z, color) in (ReadOnlySpan<(float, float, Color)>)
        [
            (-0.35f, 0.4f, blue),
            (0.35f, 0.45f, blue),
            (0.05f, 1.05f, yellow)
        ])
            m.Lathe(
                [
                    new(0.3f, 0, color), new(0.3f, 0.3f, color * 0.85f), new(0.3f, 0.34f, color),
                    new(0.3f, 0.6f, color * 0.85f), new(0.3f, 0.64f, color),
                    new(0.3f, 0.92f, color), new(0.28f, 0.92f, color * 0.7f), new(0.28f, 0.89f, color * 0.9f), new(0, 0.89f, color)
                ],
                10,
                new Vector3(x, 0, z));
    }

    /// <summary>Lines on the floor round the truck's place. The origin is the middle of the truck.</summary>
    static void AddBay(MeshBuilder m)
    {
        // The lines are 0.012 m high, enough to cover the 0.004 m joints of the hall's floor when
        // they lie on it.
        const float x = 2.4f, front = 4.2f, rear = -5;
        m.BoxPair(new(x, 0, rear), new(x + 0.14f, 0.012f, front), yellow);
        m.Box(new(-x, 0, rear), new(x, 0.012f, rear + 0.14f), yellow);
        // The front edge is dashed: six stripes of 0.4 m with equal gaps, from x = -2.3 to 2.1.
        for (var stripe = 0; stripe < 6; stripe++)
            m.Box(new(-x + 0.1f + stripe * 0.8f, 0, front - 0.5f), new(-x + 0.5f + stripe * 0.8f, 0.012f, front - 0.1f), yellow);
    }
}
