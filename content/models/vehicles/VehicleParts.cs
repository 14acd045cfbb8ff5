namespace Streethaul.Content;

/// <summary>Parts that several vehicles have in common. "halfWidth" is half the width of the body.</summary>
static class VehicleParts
{
    public const int ArchPoints = 7;

    public static void Mirrors(MeshBuilder m, float halfWidth, float bottom, float z, Color color, float size = 0.14f) =>
        m.BoxPair(new(halfWidth - 0.04f, bottom, z), new(halfWidth + size, bottom + size, z + 0.1f), color);

    /// <summary>Adds a white number plate in front and one behind.</summary>
    public static void NumberPlates(MeshBuilder m, float front, float rear, float frontY, float rearY)
    {
        m.OnFace(new(front, frontY), new(front, frontY + 0.11f), (-0.26f, 0.26f), Palette.White, lift: 0.025f);
        m.OnFace(new(rear, rearY + 0.11f), new(rear, rearY), (-0.26f, 0.26f), Palette.White, lift: 0.025f);
    }

    /// <summary>Adds simple wheels to the mesh itself, so they don't turn. Nobody sees that on rail vehicles.</summary>
    public static void RailWheels(MeshBuilder m, float halfWidth, float radius, float width, params ReadOnlySpan<float> axles)
    {
        foreach (var z in axles)
            foreach (var side in (ReadOnlySpan<int>)[1, -1])
                m.Lathe(
                [
                    new(radius, -width, Palette.Tyre), new(radius, 0, Palette.Tyre), new(radius * 0.66f, 0.005f, Palette.Rim * 0.9f),
                    new(0, -0.03f, Palette.Rim),
                ], 9, LatheShape.Along(new(side * (halfWidth - 0.01f), radius, z), new(side, 0, 0)));
    }

    public static Vector2[] Rectangle(float z, float y, float length, float height) =>
        [new(z, y), new(z + length, y), new(z + length, y + height), new(z, y + height)];
}
