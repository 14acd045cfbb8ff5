namespace Streethaul.Content;

/// <summary>Irregular balls whose faces have slightly different shades, for treetops, bushes and heaps.</summary>
public static class LumpShape
{
    static readonly Vector3[] corners = IcosahedronCorners();

    static readonly int[] faces =
    [
        0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
        3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1,
    ];

    /// <summary>Adds a ball. It has 20 faces at detail 0, and four times as many with each further step.</summary>
    public static void Lump(this MeshBuilder m, Vector3 center, Vector3 radii, Color color, int seed, int detail = 1)
    {
        for (var i = 0; i < faces.Length; i += 3)
            Split(m, corners[faces[i]], corners[faces[i + 1]], corners[faces[i + 2]], detail, center, radii, color, seed);
    }

    static void Split(MeshBuilder m, Vector3 a, Vector3 b, Vector3 c, int detail, Vector3 center, Vector3 radii, Color color, int seed)
    {
        if (detail == 0)
        {
            Vector3 Place(Vector3 v) => center + v * (1 + 0.22f * Dent(v, seed)) * radii;
            var pa = Place(a);
            var pb = Place(b);
            var pc = Place(c);
            var isOutside = Vector3.Dot(Vector3.Cross(pb - pa, pc - pa), a + b + c) > 0;
            m.Triangle(pa, isOutside ? pb : pc, isOutside ? pc : pb, color * Shade(a, b, c, seed));
            return;
        }
        var ab = (a + b).Normalized();
        var bc = (b + c).Normalized();
        var ca = (c + a).Normalized();
        Split(m, a, ab, ca, detail - 1, center, radii, color, seed);
        Split(m, b, bc, ab, detail - 1, center, radii, color, seed);
        Split(m, c, ca, bc, detail - 1, center, radii, color, seed);
        Split(m, ab, bc, ca, detail - 1, center, radii, color, seed);
    }

    static float Dent(Vector3 v, int seed) =>
        MathF.Sin(v.X * 5.1f + seed) * MathF.Sin(v.Y * 4.3f + seed * 2) * MathF.Sin(v.Z * 4.7f + seed * 3);

    /// <summary>Chooses one of five shades, and darkens it for faces that point down.</summary>
    static float Shade(Vector3 a, Vector3 b, Vector3 c, int seed)
    {
        var wave = (MathF.Sin((a.X + b.Y + c.Z) * 37 + seed * 7) + 1) / 2;
        var step = MathF.Min(4, MathF.Floor(wave * 5)) / 4;
        return (0.91f + 0.18f * step) * (0.92f + 0.1f * (a.Y + b.Y + c.Y) / 3);
    }

    static Vector3[] IcosahedronCorners()
    {
        var t = (1 + MathF.Sqrt(5)) / 2;
        Vector3[] raw = [new(-1, t, 0), new(1, t, 0), new(-1, -t, 0), new(1, -t, 0), new(0, -1, t), new(0, 1, t),
            new(0, -1, -t), new(0, 1, -t), new(t, 0, -1), new(t, 0, 1), new(-t, 0, -1), new(-t, 0, 1)];
        return Array.ConvertAll(raw, v => v.Normalized());
    }
}
