namespace Streethaul.Content;

/// <summary>A bus shelter, 5 x 2 x 2.6 m, whose open side faces +z.</summary>
public static class BusStopModel
{
    public static Mesh Shelter { get; } = Build();

    /// <summary>
    /// Paving from behind the shelter to the street. The map places stops 7 to 14 m from the street. The paving is long enough for all of
    /// them, and what is too long lies hidden under the asphalt.
    /// </summary>
    public static Mesh Apron { get; } = BuildApron();

    static Mesh BuildApron()
    {
        var m = new MeshBuilder();
        StreetPieces.Flat(m, -4, 4, -1.8f, 9, 0, StreetPieces.Slabs);
        return m.ToMesh("BusStopApron");
    }

    static Mesh Build()
    {
        var m = new MeshBuilder();
        Color frame = Color.Hex("3f4a55"), glass = Color.Hex("9fbccb"), blue = Color.Hex("2f62c9");
        foreach (var x in (ReadOnlySpan<float>)[0, 2.3f])
            m.BoxPair(new(x, 0, -0.85f), new(x + 0.08f, 2.5f, -0.77f), frame);
        m.BoxPair(new(2.3f, 0, 0.6f), new(2.38f, 2.5f, 0.68f), frame);
        m.Box(new(-2.5f, 2.46f, -1), new(2.5f, 2.6f, 1), frame * 1.2f, 0.03f);
        m.Box(new(-2.3f, 0.35f, -0.83f), new(2.3f, 2.2f, -0.8f), glass);
        m.Box(new(2.32f, 0.35f, -0.75f), new(2.35f, 2.2f, 0.55f), glass);
        m.Box(new(-2.37f, 0.2f, -0.75f), new(-2.3f, 2.3f, 0.5f), Color.Hex("e6c14a"));
        m.Box(new(-1.5f, 0.42f, -0.7f), new(1.2f, 0.48f, -0.3f), Palette.Wood);
        m.BoxPair(new(0.9f, 0, -0.55f), new(0.96f, 0.42f, -0.45f), frame);
        m.Box(new(-0.35f, 2.6f, 0.86f), new(0.35f, 3.1f, 0.92f), blue);
        m.OnFace(new(0.92f, 2.7f), new(0.92f, 2.98f), (-0.2f, 0.2f), Palette.White, lift: 0.01f);
        m.DropUndersides(below: 0.3f);
        return m.ToMesh("BusStop");
    }
}
