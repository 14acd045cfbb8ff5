using Streethaul.Features;

namespace Streethaul.Content;

/// <summary>
/// Models that are put on a house or beside it. The house lies behind them, at -z. The origin of a door or a balcony is the middle of the
/// ground that it covers, so the wall lies half its depth behind the origin.
/// </summary>
public static class HouseParts
{
    const float DoorToWall = BuildingConstants.buildingEntrance_extends_z, BalconyToWall = BuildingConstants.balconySimple_extends_z;

    /// <summary>The two ends of the lower outer edge of the roof over an entrance.</summary>
    public static readonly (Vector3 From, Vector3 To) RoofEdge =
        (new(-0.95f, 2.42f, 1 - DoorToWall), new(0.95f, 2.42f, 1 - DoorToWall));

    /// <summary>The two ends of the lower outer edge of a balcony's floor.</summary>
    public static readonly (Vector3 From, Vector3 To) BalconyEdge =
        (new(-1.2f, -0.14f, 1 - BalconyToWall), new(1.2f, -0.14f, 1 - BalconyToWall));

    /// <summary>A door of 1.6 x 2.5 m.</summary>
    public static Mesh Door { get; } = OnWall("Door", AddDoor, DoorToWall);

    /// <summary>The same door under a small roof.</summary>
    public static Mesh Entrance { get; } = OnWall("Entrance", AddEntrance, DoorToWall);

    /// <summary>A balcony of 2.4 x 1 m in front of the wall. Its floor is at height 0.</summary>
    public static Mesh Balcony { get; } = OnWall("Balcony", AddBalcony, BalconyToWall);

    /// <summary>A piece of fence, 4 m long, which runs along z.</summary>
    public static Mesh Fence { get; } = MeshBuilder.Build("Fence", AddFence);

    static Mesh OnWall(string name, Action<MeshBuilder> add, float toWall) => MeshBuilder.Build(name, m =>
    {
        var part = new MeshBuilder();
        add(part);
        m.Add(part, new Vector3(0, 0, -toWall));
    });

    static void AddEntrance(MeshBuilder m)
    {
        Vector2[] roof = [new(0, 2.6f), new(0, 2.75f), new(1, 2.5f), new(1, RoofEdge.From.Y)];
        m.Extrude(roof, RoofEdge.To.X, 0, Color.Hex("8c4a38"));
        AddDoor(m);
    }

    static void AddDoor(MeshBuilder m)
    {
        Color frame = Color.Hex("d8d2c6"), door = Color.Hex("6d4a35");
        m.Box(new(-0.8f, 0, -0.1f), new(0.8f, 2.5f, 0.06f), frame);
        m.Box(new(-0.6f, 0, 0), new(0.6f, 2.3f, 0.1f), door);
        m.OnFace(new(0.1f, 1.25f), new(0.1f, 2.1f), (-0.42f, 0.42f), Palette.Glass);
        m.Box(new(0.44f, 1, 0.1f), new(0.5f, 1.15f, 0.16f), Palette.Steel);
        m.Box(new(-0.85f, 0, 0), new(0.85f, 0.12f, 0.6f), Color.Hex("a39c90"));
        m.DropTriangles((a, _, _, normal) => normal.Z < -0.9f || normal.Y < -0.9f && a.Y < 2);
        AddFrontGarden(m);
    }

    static void AddFrontGarden(MeshBuilder m)
    {
        foreach (var (x, z, seed) in (ReadOnlySpan<(float, float, int)>)[(-1.9f, 0.8f, 3), (2, 0.8f, 6)])
            m.Lump(new(x, 0.35f, z), new(0.65f, 0.5f, 0.5f), Color.Hex(seed % 2 == 0 ? "6fa544" : "5b9440"), seed, detail: 0);
    }

    static void AddBalcony(MeshBuilder m)
    {
        m.Box(new(-1.2f, -0.14f, -0.05f), new(1.2f, 0.06f, 1), Color.Hex("e6e0d2"));
        m.Box(new(-1.14f, 0.06f, -0.05f), new(1.14f, 0.88f, 0.94f), Color.Hex("8fb0bf"));
        m.Box(new(-1.18f, 0.88f, -0.05f), new(1.18f, 0.96f, 0.98f), Color.Hex("e6e0d2"));
        m.DropTriangles((a, _, _, normal) => normal.Z < -0.9f || normal.Y < -0.9f && a.Y > 0);
    }

    static void AddFence(MeshBuilder m)
    {
        var wood = Color.Hex("a9825c");
        foreach (var y in (ReadOnlySpan<float>)[0.35f, 0.8f])
            m.Box(new(-0.03f, y, -2), new(0.01f, y + 0.08f, 2), wood * 0.85f);
        for (var i = 0; i < 10; i++)
            m.Box(new(0.01f, 0.05f, -1.94f + i * 0.42f), new(0.04f, 1.1f, -1.8f + i * 0.42f), wood);
    }
}
