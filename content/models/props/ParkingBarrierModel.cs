namespace Streethaul.Content;

/// <summary>
/// A barrier for one lane: a post at the kerb with a boom. The front faces +z, from where cars come, and the lane lies at +x.
/// </summary>
public static class ParkingBarrierModel
{
    public const float BoomHeight = 0.95f;
    const float Length = 3.9f;
    const int Stripes = 9;

    public static Mesh Post { get; } = BuildPost();

    /// <summary>The boom rotates about the origin of its mesh.</summary>
    public static Mesh Boom { get; } = BuildBoom();

    static Mesh BuildPost()
    {
        var m = new MeshBuilder();
        var yellow = Color.Hex("e6b93c");
        m.Box(new(-0.2f, 0, -0.2f), new(0.2f, 1.15f, 0.14f), yellow, 0.03f);
        m.Box(new(-0.23f, 1.12f, -0.23f), new(0.23f, 1.2f, 0.17f), Palette.Dark);
        m.Box(new(-0.12f, 0.45f, 0.14f), new(0.12f, 0.75f, 0.16f), Palette.Dark);
        m.DropUndersides(below: 0.1f);
        return m.ToMesh("ParkingBarrier");
    }

    static Mesh BuildBoom()
    {
        const float stripe = Length / Stripes;
        var m = new MeshBuilder();
        m.Box(new(-0.55f, -0.1f, 0.18f), new(0, 0.1f, 0.3f), Palette.Dark);
        for (var i = 0; i < Stripes; i++)
            m.Box(new(i * stripe, -0.06f, 0.2f), new((i + 1) * stripe, 0.06f, 0.27f), i % 2 == 0 ? Palette.SignRed : Palette.White);
        return m.ToMesh("ParkingBarrierBoom");
    }
}
