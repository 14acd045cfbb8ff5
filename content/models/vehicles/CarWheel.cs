namespace Streethaul.Content;

/// <summary>
/// The wheel of cars, vans, lorries and buses, with a radius of 1 m, to be scaled. Its rim faces +x, and its spokes make it visible that it
/// turns.
/// </summary>
public static class CarWheel
{
    public const float HalfWidth = 0.3f;
    const int Sides = 14, Spokes = 5;

    public static Mesh Mesh { get; } = Build();

    /// <summary>The wheel with its rim facing -x, for cars whose wheel objects aren't rotated by 180 degrees on the left.</summary>
    public static Mesh LeftMesh { get; } = Turned(Mesh);

    static Mesh Build()
    {
        var m = new MeshBuilder();
        m.Lathe(
        [
            new(0.96f, -HalfWidth, Palette.Tyre), new(1, HalfWidth - 0.1f, Palette.Tyre * 1.15f),
            new(0.92f, HalfWidth, Palette.Tyre * 1.3f),
            new(0.68f, HalfWidth - 0.02f, Palette.Rim), new(0.6f, HalfWidth - 0.09f, Palette.Dark), new(0, HalfWidth - 0.09f, Palette.Dark),
        ], Sides, LatheShape.Along(Vector3.Zero, Vector3.UnitX));
        for (var i = 0; i < Spokes; i++)
            AddSpoke(m, MathF.Tau * i / Spokes);
        return m.ToMesh("CarWheel");
    }

    static Mesh Turned(Mesh wheel)
    {
        var m = new MeshBuilder();
        m.Add(wheel, Vector3.Zero, yaw: 180);
        return m.ToMesh("LeftCarWheel");
    }

    static void AddSpoke(MeshBuilder m, float angle)
    {
        var (s, c) = MathF.SinCos(angle);
        Vector3 At(float along, float across, float x) => new(x, c * along - s * across, s * along + c * across);
        m.Quad(
            At(0, -0.13f, HalfWidth), At(0.64f, -0.09f, HalfWidth - 0.04f),
            At(0.64f, 0.09f, HalfWidth - 0.04f), At(0, 0.13f, HalfWidth), Palette.Rim);
    }
}
