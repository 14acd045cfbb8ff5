namespace Streethaul.Content;

/// <summary>A street lamp, 6 m high; its arm reaches over the road along +z.</summary>
public static class StreetLampModel
{
    public const float Height = 6.2f, Reach = 1.6f;
    const float PoolRadius = 7.5f, PoolHeight = 0.2f;

    public static Mesh Lamp { get; } = Build();

    /// <summary>Lies flat below the lamp, just above streets and pavements, and lights the ground at night.</summary>
    public static Mesh Pool { get; } = BuildPool();

    static Mesh Build()
    {
        var m = new MeshBuilder();
        m.Lathe([new(0.16f, 0, Palette.Pole), new(0.14f, 0.35f, Palette.Pole), new(0.07f, 0.45f, Palette.Pole), new(0.05f, Height, Palette.Pole)], 6);
        m.Box(new(-0.04f, Height - 0.1f, -0.05f), new(0.04f, Height, Reach - 0.1f), Palette.Pole);
        m.Box(new(-0.14f, Height - 0.16f, Reach - 0.4f), new(0.14f, Height - 0.02f, Reach + 0.35f), Palette.Pole * 0.8f);
        var y = Height - 0.17f;
        m.Quad(new(-0.1f, y, Reach - 0.34f), new(0.1f, y, Reach - 0.34f), new(0.1f, y, Reach + 0.3f), new(-0.1f, y, Reach + 0.3f), Palette.Headlamp);
        return m.ToMesh("StreetLamp");
    }

    static Mesh BuildPool()
    {
        const int sides = 12;
        var mesh = new Mesh { Name = "LightPool", Positions = new Vector3[sides + 1], Colors = new Color[sides + 1], Normals = new Vector3[sides + 1], Triangles = new int[sides * 3] };
        Array.Fill(mesh.Normals, Vector3.UnitY);
        (mesh.Positions[sides], mesh.Colors[sides]) = (new(0, PoolHeight, Reach), Color.Hex("ffd99a") * 0.6f);
        for (var i = 0; i < sides; i++)
        {
            var (s, c) = MathF.SinCos(i * MathF.Tau / sides);
            (mesh.Positions[i], mesh.Colors[i]) = (new(PoolRadius * s, PoolHeight, Reach + PoolRadius * c), Color.Black);
            (mesh.Triangles[i * 3], mesh.Triangles[i * 3 + 1], mesh.Triangles[i * 3 + 2]) = (sides, i, (i + 1) % sides);
        }
        mesh.RecalculateBounds();
        mesh.Changed();
        return mesh;
    }
}
