/*
 * Builds each mesh once, when the class is first used, so that placed copies can share it. Every
 * property hands Build a name and an Add method, which fills an empty MeshBuilder with boxes and
 * turned profiles; Build then finishes the mesh the same way for all. The ground is at y = 0, and
 * the props stand centred on the origin.
 */
namespace Streethaul.Content;

/// <summary>Small objects on pavements and streets. Those with a front face +z.</summary>
public static class PavementProps
{
    public static Mesh Bench { get; } = Build("Bench", AddBench);
    public static Mesh Hydrant { get; } = Build("Hydrant", AddHydrant);
    public static Mesh Bin { get; } = Build("Bin", AddBin);
    public static Mesh Cone { get; } = Build("Cone", AddCone);
    public static Mesh Barrier { get; } = Build("Barrier", AddBarrier);
    public static Mesh Planter { get; } = Build("Planter", AddPlanter);
    public static Mesh FlowerBed { get; } = Build("FlowerBed", AddFlowerBed);

    /// <summary>
    /// Undersides are dropped after add has run, as they must exist first. The limit of 0.1 takes
    /// in faces at the ground, while the bench's seat at 0.45 keeps its underside.
    /// </summary>
    static Mesh Build(string name, Action<MeshBuilder> add)
    {
        var m = new MeshBuilder();
        add(m);
        m.DropUndersides(below: 0.1f);
        return m.ToMesh(name);
    }

    static void AddBench(MeshBuilder m)
    {
        m.BoxPair(new(0.66f, 0, -0.22f), new(0.74f, 0.45f, 0.22f), Palette.Dark);
        m.BoxPair(new(0.67f, 0.42f, -0.28f), new(0.73f, 0.9f, -0.2f), Palette.Dark);
        // Planks 0.12 deep at steps of 0.15 leave gaps of 0.03, and the last ends at z = 0.22,
        // flush with the legs.
        for (var plank = 0; plank < 3; plank++)
            m.Box(new(-0.9f, 0.45f, -0.2f + plank * 0.15f), new(0.9f, 0.5f, -0.08f + plank * 0.15f), Palette.Wood);
        for (var plank = 0; plank < 2; plank++)
            m.Box(new(-0.9f, 0.6f + plank * 0.17f, -0.2f), new(0.9f, 0.72f + plank * 0.17f, -0.15f), Palette.Wood);
    }

    static void AddHydrant(MeshBuilder m)
    {
        var red = Color.Hex("d63a2f");
        m.Lathe([new(0.17f, 0, red), new(0.17f, 0.06f, red), new(0.11f, 0.07f, red), new(0.11f, 0.5f, red), new(0.15f, 0.5f, red),
            new(0.15f, 0.56f, red), new(0.09f, 0.68f, red), new(0, 0.76f, red)], 7);
        // One tube runs through the body from x = -0.2 to 0.2 and so sticks out on both sides. Its
        // points of radius 0 close the ends.
        m.Lathe(
            [new(0, 0, red), new(0.06f, 0, red * 0.8f), new(0.06f, 0.4f, red), new(0, 0.4f, red)],
            6,
            LatheShape.Along(new(-0.2f, 0.4f, 0), Vector3.UnitX));
    }

    static void AddBin(MeshBuilder m)
    {
        var green = Color.Hex("3f6d52");
        m.Lathe([new(0.22f, 0, green), new(0.27f, 0.8f, Palette.Dark), new(0.29f, 0.8f, Palette.Dark), new(0.29f, 0.86f, Palette.Dark),
            new(0, 0.92f, Palette.Dark)], 6);
    }

    static void AddCone(MeshBuilder m)
    {
        m.Box(new(-0.19f, 0, -0.19f), new(0.19f, 0.04f, 0.19f), Palette.Orange * 0.95f);
        m.Lathe([new(0.14f, 0.04f, Palette.Orange), new(0.105f, 0.25f, Palette.White), new(0.07f, 0.45f, Palette.Orange),
            new(0.03f, 0.68f, Palette.Orange), new(0, 0.68f, Palette.Orange)], 7);
    }

    static void AddBarrier(MeshBuilder m)
    {
        m.BoxPair(new(0.76f, 0, -0.25f), new(0.84f, 1, 0.25f), Palette.Steel);
        // Eight parts of 0.25 fill x from -1 to 1. The count is even, so the ends differ: white at
        // -1, red at 1.
        for (var part = 0; part < 8; part++)
            m.Box(
                new(-1 + part * 0.25f, 0.7f, -0.03f),
                new(-0.75f + part * 0.25f, 0.95f, 0.03f),
                part % 2 == 0 ? Palette.White : Palette.SignRed);
    }

    /// <summary>A flower bed that is low enough to drive over.</summary>
    static void AddFlowerBed(MeshBuilder m)
    {
        ReadOnlySpan<Color> blossoms = [Color.Hex("e0453f"), Color.Hex("f2c53d"), Color.Hex("e87fb0")];
        m.Box(new(-1.7f, 0, -0.55f), new(1.7f, 0.14f, 0.55f), Color.Hex("4f8a3c"));
        for (var i = 0; i < 9; i++)
        {
            // Integer division comes before the remainder: i = 0 to 8 gives 0, 0, 1, 2, 2, 0, 1,
            // 1, 2, each colour three times.
            var color = blossoms[i * 2 / 3 % 3];
            // The rotation must come before the translation, or the blossoms would swing round the
            // middle of the bed.
            m.Lathe([new(0.17f, 0.14f, color * 0.85f), new(0.24f, 0.3f, color), new(0, 0.42f, color)], 4,
                Matrix4x4.CreateRotationY(i) * Matrix4x4.CreateTranslation(-1.4f + 0.35f * i, 0, i % 2 * 0.5f - 0.25f));
        }
    }

    static void AddPlanter(MeshBuilder m)
    {
        var stone = Color.Hex("a39c90");
        m.Box(new(-0.8f, 0, -0.35f), new(0.8f, 0.5f, 0.35f), stone, 0.04f);
        m.Lump(new(-0.35f, 0.6f, 0), new(0.4f, 0.32f, 0.3f), Color.Hex("5b9440"), 2, detail: 0);
        m.Lump(new(0.35f, 0.6f, 0), new(0.4f, 0.36f, 0.3f), Color.Hex("6fa544"), 5, detail: 0);
    }
}
