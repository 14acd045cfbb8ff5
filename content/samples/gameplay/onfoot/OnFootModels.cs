namespace Streethaul.Content.Samples;

static class CrateModel
{
    public static readonly Mesh Mesh = Build();

    static Mesh Build()
    {
        const float half = 0.4f, frame = 0.07f;
        Color board = Color.Hex("b98a52"), edge = Color.Hex("8a5f33"), money = Color.Hex("5fa463");
        var m = new MeshBuilder();
        m.Box(new(-half + 0.02f, 0.02f, -half + 0.02f), new(half - 0.02f, 2 * half - 0.06f, half - 0.02f), board);
        foreach (var x in (ReadOnlySpan<float>)[-half, half - frame])
            foreach (var z in (ReadOnlySpan<float>)[-half, half - frame])
                m.Box(new(x, 0, z), new(x + frame, 2 * half, z + frame), edge);
        foreach (var y in (ReadOnlySpan<float>)[0, 2 * half - frame])
        {
            m.BoxPair(new(half - frame, y, -half + frame), new(half, y + frame, half - frame), edge);
            foreach (var z in (ReadOnlySpan<float>)[-half, half - frame])
                m.Box(new(-half + frame, y, z), new(half - frame, y + frame, z + frame), edge);
        }
        // The bundles of money reach above the edge, so that they are visible from above.
        for (var i = 0; i < 4; i++)
        {
            Vector3 at = new(i % 2 * 0.3f - 0.29f, 2 * half - 0.06f, i / 2 * 0.3f - 0.29f);
            m.Box(at, at + new Vector3(0.27f, 0.05f, 0.27f), money, 0.01f);
        }
        return m.ToMesh("Crate");
    }
}

static class GatewayModel
{
    const float HalfWidth = 3, Pillar = 0.6f, Clear = 3;

    public static readonly Bounds[] Pillars =
        [
            new(new(-HalfWidth - Pillar / 2, Clear / 2, 0), new(Pillar, Clear, Pillar)),
            new(new(HalfWidth + Pillar / 2, Clear / 2, 0), new(Pillar, Clear, Pillar))
        ];

    public static readonly Mesh Mesh = Build();

    static Mesh Build()
    {
        Color brick = Color.Hex("a5573f"), stone = Color.Hex("d8cfc0"), steel = Color.Hex("3c4650"), sign = Color.Hex("e6b93c");
        var m = new MeshBuilder();
        foreach (var pillar in Pillars)
        {
            m.Box(pillar.Min, pillar.Max, brick, 0.03f);
            m.Box(
                pillar.Min with { Y = Clear } - new Vector3(0.08f, 0, 0.08f),
                pillar.Max + new Vector3(0.08f, 0.16f, 0.08f),
                stone,
                0.03f);
        }
        m.Box(new(-HalfWidth, Clear - 0.35f, -0.12f), new(HalfWidth, Clear - 0.1f, 0.12f), steel, 0.02f);
        m.Box(new(-1.1f, Clear - 0.45f, -0.16f), new(1.1f, Clear + 0.3f, 0.16f), sign, 0.03f);

        // The sign shows a car, because the gateway leads to the yard with parked cars.
        m.Box(new(-0.7f, Clear - 0.2f, -0.18f), new(0.7f, Clear, 0.18f), Palette.Dark);
        m.Box(new(-0.35f, Clear, -0.18f), new(0.3f, Clear + 0.16f, 0.18f), Palette.Dark);
        foreach (var x in (ReadOnlySpan<float>)[-0.45f, 0.25f])
            m.Box(new(x, Clear - 0.3f, -0.18f), new(x + 0.2f, Clear - 0.18f, 0.18f), Palette.Dark);
        return m.ToMesh("Gateway");
    }
}
