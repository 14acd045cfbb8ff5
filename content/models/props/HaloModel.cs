namespace Streethaul.Content;

/// <summary>Meshes for <see cref="Shaders.Halo"/>.</summary>
static class HaloModel
{
    public static Mesh Around(Vector3 lamp, float radius, Color color) => new()
    {
        Name = "Halo",
        Positions = [lamp, lamp, lamp, lamp],
        Colors = [color, color, color, color],
        Uv = [new(-radius, -radius), new(-radius, radius), new(radius, radius), new(radius, -radius)],
        Triangles = [0, 1, 2, 0, 2, 3],
        Bounds = new(lamp, new(2 * radius)),
    };

    public static Mesh Moved(Mesh halo, Vector3 by) => Around(halo.Positions[0] + by, halo.Uv[2].X, halo.Colors[0]);
}
