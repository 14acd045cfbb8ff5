namespace Streethaul.Content;

/// <summary>A street lamp, 6 m high. Its arm reaches over the road towards +z.</summary>
public static class StreetLampModel
{
    public const float Height = 6.2f, Reach = 1.6f;
    const float PoolRadius = 11, PoolHeight = 0.06f, PoolOffset = 3;

    static readonly Color light = Color.Hex("b8945a");

    public static Mesh Lamp { get; } = Build();

    /// <summary>The patch of light on the ground at night. It lies flat below the lamp, just above streets and pavements.</summary>
    public static Mesh Pool { get; } = BuildPool(PoolRadius, 0.6f * PoolRadius);

    /// <summary>
    /// A weaker patch for lamps that face each other. Patches that overlap multiply, and two strong ones would make the street white.
    /// </summary>
    public static Mesh SharedPool { get; } = BuildPool(PoolRadius);

    public static Mesh Halo { get; } = HaloModel.Around(new(0, Height - 0.2f, Reach), 1.7f, Color.Hex("ffd596"));

    /// <summary>Patch of light and halo of a lamp at a junction, whose arm is turned and whose light reaches farther out.</summary>
    public static (Mesh Pool, Mesh Halo) LightTurnedBy(float yaw)
    {
        var pool = new MeshBuilder();
        var head = Halo.Positions[0];
        pool.Add(SharedPool, Vector3.Transform(Vector3.UnitZ * PoolOffset, Rotations.Yaw(yaw)), yaw);
        return (pool.ToMesh("LightPool"), HaloModel.Moved(Halo, Vector3.Transform(head, Rotations.Yaw(yaw)) - head));
    }

    static Mesh Build()
    {
        var m = new MeshBuilder();
        m.Lathe(
            [
                new(0.16f, 0, Palette.Pole), new(0.14f, 0.35f, Palette.Pole),
                new(0.07f, 0.45f, Palette.Pole), new(0.05f, Height, Palette.Pole)
            ],
            6);
        m.Box(new(-0.04f, Height - 0.1f, -0.05f), new(0.04f, Height, Reach - 0.1f), Palette.Pole);
        m.Box(new(-0.14f, Height - 0.16f, Reach - 0.4f), new(0.14f, Height - 0.02f, Reach + 0.35f), Palette.Pole * 0.8f);
        var y = Height - 0.17f;
        m.Quad(
            new(-0.1f, y, Reach - 0.34f), new(0.1f, y, Reach - 0.34f),
            new(0.1f, y, Reach + 0.3f), new(-0.1f, y, Reach + 0.3f), Palette.Headlamp);
        return m.ToMesh("StreetLamp");
    }

    /// <summary>Stacks discs of light of different sizes, so that the light is bright below the lamp and fades outwards.</summary>
    static Mesh BuildPool(params ReadOnlySpan<float> radii)
    {
        const int sides = 10;
        var m = new MeshBuilder();
        var middle = new Vector3(0, PoolHeight, Reach + 1.2f);
        foreach (var radius in radii)
            for (var i = 0; i < sides; i++)
                m.Quad(
                    middle,
                    middle,
                    middle + StreetPieces.OnCircle(i, sides, radius, 0),
                    middle + StreetPieces.OnCircle(i + 1, sides, radius, 0),
                    light,
                    Color.Black);
        m.DropTriangles((a, b, _, _) => a == b);
        return m.ToMesh("LightPool");
    }
}
