namespace Streethaul.Content;

public static class BoxShape
{
    /// <summary>Adds a box between two corners. With a bevel, the edges of its left and right side are cut off.</summary>
    public static void Box(this MeshBuilder m, Vector3 min, Vector3 max, Color color, float bevel = 0)
    {
        (min, max) = (Vector3.Min(min, max), Vector3.Max(min, max));
        Vector2[] outline = [new(min.Z, min.Y), new(max.Z, min.Y), new(max.Z, max.Y), new(min.Z, max.Y)];
        m.Extrude(outline, new Flanks((max.X - min.X) / 2, CenterX: (min.X + max.X) / 2), bevel, color);
    }

    /// <summary>Adds a box and its mirror image on the other side of x = 0.</summary>
    public static void BoxPair(this MeshBuilder m, Vector3 min, Vector3 max, Color color, float bevel = 0)
    {
        m.Box(min, max, color, bevel);
        m.Box(min with { X = -min.X }, max with { X = -max.X }, color, bevel);
    }
}
