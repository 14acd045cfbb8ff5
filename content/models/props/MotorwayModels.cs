namespace Streethaul.Content;

/// <summary>Models along a motorway. The pieces run along z and are 4 m long, those of the noise barrier 8 m.</summary>
public static class MotorwayModels
{
    const float HalfPiece = 2, HalfNoiseBarrier = 4;

    public static Mesh GuardRail { get; } = MeshBuilder.Build("GuardRail", AddGuardRail);
    public static Mesh GuardRailEnd { get; } = MeshBuilder.Build("GuardRailEnd", AddGuardRailEnd);
    public static Mesh NoiseBarrier { get; } = MeshBuilder.Build("NoiseBarrier", m => AddNoiseBarrier(m, 3));
    public static Mesh NoiseBarrierEnd { get; } = MeshBuilder.Build("NoiseBarrierEnd", m => AddNoiseBarrier(m, 1.5f));

    public static Mesh Shoulder { get; } = MeshBuilder.Build(
        "Shoulder",
        m => m.Box(new(-1, 0, -HalfPiece), new(1, 0.03f, HalfPiece), StreetPieces.Pavement));

    static void AddGuardRail(MeshBuilder m)
    {
        m.Box(new(-0.05f, 0.45f, -HalfPiece), new(0.05f, 0.75f, HalfPiece), Palette.Steel, 0.03f);
        foreach (var z in (ReadOnlySpan<float>)[-1, 1])
            m.Box(new(-0.04f, 0, z - 0.06f), new(0.04f, 0.7f, z + 0.06f), Palette.Steel * 0.7f);
    }

    /// <summary>The end of a guard rail, which slopes down into the ground towards +z.</summary>
    static void AddGuardRailEnd(MeshBuilder m)
    {
        Vector2[] rail = [new(-HalfPiece, 0.45f), new(HalfPiece, 0), new(HalfPiece, 0.1f), new(-HalfPiece, 0.75f)];
        m.Extrude(rail, 0.05f, 0, Palette.Steel);
    }

    static void AddNoiseBarrier(MeshBuilder m, float height)
    {
        m.Box(new(-0.08f, 0, -HalfNoiseBarrier), new(0.08f, height, HalfNoiseBarrier), Color.Hex("8fa39a"));
        foreach (var z in (ReadOnlySpan<float>)[-HalfNoiseBarrier, 0])
            m.Box(new(-0.14f, 0, z), new(0.14f, height + 0.1f, z + 0.2f), Palette.Steel);
    }
}
