namespace Streethaul.Content;

using static TrailerShape;

/// <summary>Each kind of trailer, without wheels and lamps. The origin lies on the ground below the kingpin.</summary>
public static class TrailerModels
{
    public static Mesh TrailerBox { get; } = Build("TrailerBox", m => AddBox(m, Palette.White, Color.Hex("d9442f")));
    public static Mesh TrailerBoxRefrigerated { get; } = Build("TrailerBoxRefrigerated", AddCooledBox);
    public static Mesh Dumper { get; } = Build("Dumper", AddTrough);
    public static Mesh OilTanker { get; } = Build("OilTanker", AddTank);

    static Mesh Build(string name, Action<MeshBuilder> addLoad)
    {
        var m = new MeshBuilder();
        TrailerChassis.AddTo(m);
        addLoad(m);
        m.DarkenUndersides(below: 1.3f);
        return m.ToMesh(name);
    }

    static void AddBox(MeshBuilder m, Color wall, Color stripe)
    {
        m.Box(new(-HalfWidth + 0.03f, FloorHeight - 0.12f, Rear), new(HalfWidth - 0.03f, FloorHeight, Front), Palette.Steel * 0.6f);
        m.Box(new(-HalfWidth, FloorHeight, Rear), new(HalfWidth, Height, Front), wall, 0.05f);
        m.OnFlanks(Rectangle(Rear + 0.3f, Front - 0.3f, 1.55f, 1.95f), HalfWidth, stripe);
        m.OnFlanks(
            [new(Front - 4.6f, 1.95f), new(Front - 3.4f, 1.95f), new(Front - 2.2f, 3.6f), new(Front - 3.4f, 3.6f)],
            HalfWidth,
            stripe);
        for (var z = Rear + 1.4f; z < Front - 0.5f; z += 1.35f)
            m.OnFlanks(Rectangle(z, z + 0.03f, 1.34f, 3.88f), HalfWidth, wall * 0.86f, lift: 0.016f);
        m.BoxPair(new(HalfWidth - 0.1f, Height - 0.1f, Rear - 0.01f), new(HalfWidth + 0.01f, Height + 0.015f, Front + 0.01f), stripe);
        for (var z = Rear + 1.4f; z < Front - 0.5f; z += 1.35f)
            m.OnFace(new(z + 0.08f, Height), new(z, Height), (-HalfWidth + 0.1f, HalfWidth - 0.1f), wall * 0.84f);
        m.MarkerLamps(Height - 0.02f, HalfWidth, Rear);
        AddDoors(m, wall, stripe);
    }

    static void AddDoors(MeshBuilder m, Color wall, Color stripe)
    {
        m.OnFace(new(Rear, 3.9f), new(Rear, 1.3f), (-HalfWidth + 0.05f, HalfWidth - 0.05f), Palette.Steel * 0.7f, lift: 0.008f);
        m.OnFace(new(Rear, 2.05f), new(Rear, 1.7f), (-HalfWidth + 0.1f, HalfWidth - 0.1f), stripe, lift: 0.028f);
        m.Disc(new(0, 3, Rear - 0.03f), 0.56f, stripe);
        m.Triangle(new(-0.34f, 2.76f, Rear - 0.04f), new(0, 3.38f, Rear - 0.04f), new(0.34f, 2.76f, Rear - 0.04f), wall);
        m.Chevrons(Rear - 0.05f, 1.35f, 0.24f, HalfWidth - 0.1f);
        Vector2 top = new(Rear, 3.85f), bottom = new(Rear, 1.35f);
        m.OnFace(top, bottom, (-HalfWidth + 0.1f, -0.02f), wall * 0.93f, lift: 0.02f);
        m.OnFace(top, bottom, (0.02f, HalfWidth - 0.1f), wall * 0.93f, lift: 0.02f);
        foreach (var x in (ReadOnlySpan<float>)[-0.8f, 0.8f])
        {
            m.OnFace(top, bottom, (x - 0.02f, x + 0.02f), Palette.Steel, lift: 0.035f);
            m.OnFace(new(Rear, 2.2f), new(Rear, 2.12f), (x - 0.12f, x + 0.12f), Palette.Steel * 0.8f, lift: 0.045f);
        }
    }

    static void AddCooledBox(MeshBuilder m)
    {
        AddBox(m, Color.Hex("e9eef0"), Color.Hex("2f7fc1"));
        m.Box(new(-0.95f, 2.3f, Front), new(0.95f, 3.75f, Front + 0.42f), Palette.White, 0.06f);
        for (var slat = 0; slat < 4; slat++)
            m.OnFace(new(Front + 0.42f, 2.5f + slat * 0.16f), new(Front + 0.42f, 2.6f + slat * 0.16f), (-0.75f, 0.75f), Palette.Dark);
        m.OnFace(new(Front + 0.42f, 3.25f), new(Front + 0.42f, 3.5f), (-0.75f, 0.75f), Color.Hex("2f7fc1"));
    }

    static void AddTrough(MeshBuilder m)
    {
        var wall = Color.Hex("d98c3b");
        Vector2[] outline = [new(Rear + 0.7f, FloorHeight), new(Front - 0.5f, FloorHeight), new(Front - 0.05f, 2.9f), new(Rear, 2.9f)];
        m.Extrude(outline, new Flanks(HalfWidth - 0.06f), 0.05f, wall);
        m.BoxPair(new(HalfWidth - 0.14f, 2.86f, Rear), new(HalfWidth, 2.98f, Front), wall * 0.8f);
        for (var z = Rear + 1.2f; z < Front - 0.7f; z += 1.5f)
            m.BoxPair(new(HalfWidth - 0.07f, FloorHeight, z), new(HalfWidth, 2.9f, z + 0.12f), wall * 0.88f);
        for (var heap = 0; heap < 5; heap++)
            m.Lump(
                new(0, 2.75f, Rear + 1.9f + heap * 2.35f), new(1.12f, 0.55f + 0.08f * (heap % 3), 1.5f), Color.Hex("a08a68"), heap * 3 + 1);
        m.MarkerLamps(2.9f, HalfWidth - 0.06f, Rear);
        m.Chevrons(Rear - 0.02f, 2.55f, 0.24f, HalfWidth - 0.15f);
        AddTailgate(m, wall);
    }

    static void AddTailgate(MeshBuilder m, Color wall)
    {
        Vector2 top = new(Rear, 2.9f), bottom = new(Rear + 0.7f, FloorHeight);
        m.OnFace(top, bottom, (-0.95f, 0.95f), wall * 0.88f, 0.1f, 0.9f, lift: 0.02f);
        foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            m.OnFace(top, bottom, (x - 0.05f, x + 0.05f), wall * 0.7f, 0, 1, lift: 0.04f);
    }

    static void AddTank(MeshBuilder m)
    {
        var shell = Palette.White;
        var end = Palette.Rim;
        var middle = new Vector3(0, 2.48f, Rear + 0.25f);
        const float length = Length - 0.5f;
        m.Lathe(
        [
            new(0, 0, end), new(0.85f, 0.06f, end), new(1.18f, 0.5f, shell), new(1.18f, 4.2f, Color.Hex("e0a63b")), new(1.18f, 5, shell),
            new(1.18f, length - 0.5f, end), new(0.85f, length - 0.06f, end), new(0, length, end),
        ], 14, LatheShape.Along(middle, Vector3.UnitZ));
        for (var z = Rear + 1.3f; z < Front; z += 2.6f)
            m.Box(new(-0.95f, FloorHeight - 0.12f, z), new(0.95f, 1.75f, z + 0.2f), Palette.Steel);
        for (var z = Rear + 2.6f; z < Front - 1; z += 3)
            m.Box(new(-0.28f, 3.6f, z), new(0.28f, 3.8f, z + 0.56f), Palette.Dark, 0.04f);
        m.BoxPair(new(0.5f, 3.66f, Rear + 1), new(0.54f, 3.7f, Front - 1), Palette.Steel);
        m.MarkerLamps(1.62f, HalfWidth - 0.1f, Rear + 0.05f);
        m.Chevrons(Rear + 0.05f, 1.22f, 0.26f, HalfWidth - 0.1f);
        m.Disc(middle + new Vector3(0.25f, 0, -0.01f), 0.42f, Color.Hex("e0a63b"));
        AddLadder(m);
    }

    static void AddLadder(MeshBuilder m)
    {
        foreach (var x in (ReadOnlySpan<float>)[-0.72f, -0.34f])
            m.Rod(new(x, 1.3f, Rear + 0.15f), new(x, 3.75f, Rear + 0.15f), 0.025f, 0.025f, 4, Palette.Pole);
        for (var y = 1.7f; y < 3.7f; y += 0.32f)
            m.Rod(new(-0.72f, y, Rear + 0.15f), new(-0.34f, y, Rear + 0.15f), 0.02f, 0.02f, 4, Palette.Pole);
    }

    static Vector2[] Rectangle(float fromZ, float toZ, float bottom, float top) =>
        [new(fromZ, bottom), new(toZ, bottom), new(toZ, top), new(fromZ, top)];
}
