namespace Streethaul.Content;

/// <summary>Passenger cars, 4 to 4.4 m long, in the colour of their "_Color".</summary>
public static class CarModels
{
    const float HalfWidth = 0.9f, WheelRadius = 0.33f, Bottom = 0.3f, Belt = 0.86f, FrontAxle = 1.36f;

    static readonly Color paint = Palette.Painted(), seam = Palette.Painted(0.7f);
    static readonly Flanks cabin = new(HalfWidth - 0.05f, Taper: 0.32f, TapersFrom: Belt);

    public static Mesh Sedan { get; } = Build("Sedan", AddSedan);
    public static Mesh Hatchback { get; } = Build("Hatchback", AddHatchback);
    public static Mesh Taxi { get; } = Build("Taxi", AddTaxi);
    public static Mesh Police { get; } = Build("Police", AddPolice);

    static Mesh Build(string name, Action<MeshBuilder> add)
    {
        var m = new MeshBuilder();
        add(m);
        m.DropUndersides(below: 1);
        return m.ToMesh(name);
    }

    static void AddSedan(MeshBuilder m)
    {
        const float rear = -2.2f;
        AddBody(m, rear, rearAxle: -1.32f, [new(-1.45f, Belt + 0.06f), new(rear + 0.03f, Belt + 0.02f)]);
        AddCabin(m, [new(1.02f, Belt), new(0.28f, 1.4f), new(-0.75f, 1.43f), new(-1.52f, Belt + 0.04f)]);
    }

    static void AddHatchback(MeshBuilder m)
    {
        const float rear = -1.85f;
        AddBody(m, rear, rearAxle: -1.18f, [new(rear + 0.12f, Belt + 0.06f), new(rear + 0.03f, Belt)]);
        AddCabin(m, [new(1.02f, Belt), new(0.32f, 1.42f), new(-1.25f, 1.44f), new(-1.76f, Belt + 0.02f)]);
    }

    static void AddTaxi(MeshBuilder m)
    {
        AddSedan(m);
        m.Box(new(-0.22f, 1.43f, -0.35f), new(0.22f, 1.58f, -0.15f), Palette.LitWindow, 0.03f);
        for (var square = 0; square < 8; square++)
            m.OnFlanks(Square(-1 + square * 0.25f, 0.74f + 0.06f * (square % 2), 0.25f, 0.06f), HalfWidth, Palette.Dark, lift: 0.016f);
    }

    static void AddPolice(MeshBuilder m)
    {
        AddSedan(m);
        var blue = Color.Hex("2f62c9");
        m.OnFlanks(Square(-2, 0.715f, 3.9f, 0.09f), HalfWidth, blue, lift: 0.016f);
        m.BoxPair(new(0.06f, 1.43f, -0.35f), new(0.5f, 1.55f, -0.1f), Color.Hex("2a6bff").WithAlpha(Surface.Lamp), 0.03f);
    }

    static void AddBody(MeshBuilder m, float rear, float rearAxle, Vector2[] boot)
    {
        const float front = 2.2f;
        Vector2[] outline =
        [
            new(rear + 0.04f, Bottom), .. Outline.WheelArch(rearAxle, WheelRadius, Bottom, VehicleParts.ArchPoints),
            .. Outline.WheelArch(FrontAxle, WheelRadius, Bottom, VehicleParts.ArchPoints), new(front - 0.06f, Bottom),
            new(front, 0.42f), new(front - 0.02f, 0.66f), new(front - 0.18f, 0.76f), new(0.98f, Belt + 0.04f), .. boot, new(rear, 0.5f),
        ];
        m.Extrude(outline, HalfWidth, 0.06f, paint);
        m.Box(new(-HalfWidth + 0.2f, Bottom - 0.06f, rear + 0.3f), new(HalfWidth - 0.2f, 0.6f, front - 0.3f), Palette.Dark);
        AddBumpers(m, front, rear);
        VehicleParts.Headlamps(m, front, HalfWidth, 0.5f, 0.13f, 0.36f);
        VehicleParts.TailLamps(m, rear, HalfWidth, 0.6f, 0.13f, 0.36f);
        VehicleParts.Mirrors(m, HalfWidth, Belt + 0.05f, 0.72f, paint);
        VehicleParts.Wheels(m, HalfWidth, WheelRadius, 0.2f, FrontAxle, rearAxle);
        foreach (var z in (ReadOnlySpan<float>)[0.86f, -0.2f]) m.OnFlanks(Square(z, 0.4f, 0.02f, 0.46f), HalfWidth, seam);
        foreach (var z in (ReadOnlySpan<float>)[-0.12f, -0.95f]) m.OnFlanks(Square(z, 0.74f, 0.14f, 0.035f), HalfWidth, Palette.Dark, lift: 0.02f);
    }

    static void AddBumpers(MeshBuilder m, float front, float rear)
    {
        m.Box(new(-HalfWidth + 0.06f, Bottom - 0.02f, front - 0.12f), new(HalfWidth - 0.06f, Bottom + 0.13f, front + 0.04f), Palette.Dark);
        m.Box(new(-HalfWidth + 0.06f, Bottom - 0.02f, rear - 0.04f), new(HalfWidth - 0.06f, Bottom + 0.13f, rear + 0.12f), Palette.Dark);
        m.OnFace(new(front, 0.5f), new(front, 0.62f), (-0.42f, 0.42f), Palette.Dark, lift: 0.02f);
        m.OnFace(new(rear, 0.74f), new(rear, 0.62f), (-0.24f, 0.24f), Palette.White, lift: 0.02f);
    }

    /// <summary>Outline points: foot of the windscreen, its top, top of the rear window, its foot.</summary>
    static void AddCabin(MeshBuilder m, Vector2[] roof)
    {
        m.Extrude(roof, cabin, 0.05f, paint);
        const float bottom = Belt + 0.09f, top = 1.36f, pillar = -0.18f;
        var (screenLow, screenHigh) = (ZAt(roof[0], roof[1], bottom) - 0.13f, ZAt(roof[0], roof[1], top) - 0.1f);
        var (rearLow, rearHigh) = (ZAt(roof[3], roof[2], bottom) + 0.14f, ZAt(roof[3], roof[2], top) + 0.1f);
        m.OnFlanks([new(pillar + 0.05f, bottom), new(screenLow, bottom), new(screenHigh, top), new(pillar + 0.05f, top)], cabin, Palette.Glass);
        m.OnFlanks([new(rearLow, bottom), new(pillar - 0.05f, bottom), new(pillar - 0.05f, top), new(rearHigh, top)], cabin, Palette.Glass);
        m.OnFace(roof[0], roof[1], (-0.77f, 0.77f), Palette.Glass, 0.08f, 0.93f, endX: (-0.61f, 0.61f));
        m.OnFace(roof[2], roof[3], (-0.61f, 0.61f), Palette.Glass, 0.08f, 0.9f, endX: (-0.77f, 0.77f));
    }

    static float ZAt(Vector2 low, Vector2 high, float y) => low.X + (high.X - low.X) * (y - low.Y) / (high.Y - low.Y);

    static Vector2[] Square(float z, float y, float length, float height) => [new(z, y), new(z + length, y), new(z + length, y + height), new(z, y + height)];
}
