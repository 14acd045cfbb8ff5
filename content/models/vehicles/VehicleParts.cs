namespace Streethaul.Content;

/// <summary>Wheels, lamps and mirrors that all city vehicles share. Body width is given as half of it.</summary>
static class VehicleParts
{
    public const int ArchPoints = 5;

    /// <summary>Cheap wheels that are part of the vehicle's mesh, left and right of each axle.</summary>
    public static void Wheels(MeshBuilder m, float halfWidth, float radius, float width, params ReadOnlySpan<float> axles)
    {
        foreach (var z in axles)
            foreach (var side in (ReadOnlySpan<int>)[1, -1])
                m.Lathe(
                [
                    new(radius, -width, Palette.Tyre), new(radius, 0, Palette.Tyre), new(radius * 0.66f, 0.005f, Palette.Rim * 0.9f),
                    new(0, -0.03f, Palette.Rim),
                ], 9, LatheShape.Along(new(side * (halfWidth - 0.01f), radius, z), new(side, 0, 0)));
    }

    public static void Headlamps(MeshBuilder m, float z, float halfWidth, float bottom, float height, float width) =>
        Pair(m, new(z, bottom), new(z, bottom + height), halfWidth, width, Palette.Headlamp);

    public static void TailLamps(MeshBuilder m, float z, float halfWidth, float bottom, float height, float width) =>
        Pair(m, new(z, bottom + height), new(z, bottom), halfWidth, width, Palette.TailLamp);

    public static void Mirrors(MeshBuilder m, float halfWidth, float bottom, float z, Color color, float size = 0.14f) =>
        m.BoxPair(new(halfWidth - 0.04f, bottom, z), new(halfWidth + size, bottom + size, z + 0.1f), color);

    static void Pair(MeshBuilder m, Vector2 from, Vector2 to, float halfWidth, float width, Color color)
    {
        m.OnFace(from, to, (halfWidth - 0.1f - width, halfWidth - 0.1f), color, lift: 0.02f);
        m.OnFace(from, to, (0.1f - halfWidth, 0.1f + width - halfWidth), color, lift: 0.02f);
    }
}
