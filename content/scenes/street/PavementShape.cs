/*
 * Draws the block as rings between three outlines: the kerb's outer edge, its inner edge and the
 * inner edge of the pavement, with grass inside the last. The rings join points of equal index, so
 * all outlines must have the same number of points in the same order.
 */
namespace Streethaul.Content;

using static StreetPlan;

/// <summary>The raised ground of a block: a kerb, a pavement along its streets, and grass inside.</summary>
static class PavementShape
{
    /// <summary>
    /// Square corners yield this many points too, all in one place, which keeps each outline at 20
    /// points.
    /// </summary>
    const int CornerPoints = 5;
    const float KerbWidth = 0.22f;

    static readonly Color stone = Color.Hex("d2cbbd"),
        kerb = Color.Hex("b3ada1"),
        kerbFace = Color.Hex("8f8a80"),
        grass = Color.Hex("8fb560");

    public static void Add(MeshBuilder m, Block block)
    {
        var edge = Outline(block, 0);
        var top = Outline(block, KerbWidth);
        var inner = Outline(block, PavementWidth);
        for (var i = 0; i < edge.Length; i++)
        {
            var next = (i + 1) % edge.Length;
            m.Quad(At(edge[i], 0), At(edge[i], KerbHeight), At(edge[next], KerbHeight), At(edge[next], 0), kerbFace);
            m.Quad(At(edge[i], KerbHeight), At(top[i], KerbHeight), At(top[next], KerbHeight), At(edge[next], KerbHeight), kerb);
            m.Quad(At(top[i], KerbHeight), At(inner[i], KerbHeight), At(inner[next], KerbHeight), At(top[next], KerbHeight), stone);
        }
        // Reversed, the outline runs clockwise on the map, as the flat quads above do.
        m.Polygon([.. inner.Reverse().Select(p => At(p, KerbHeight))], grass);
    }

    /// <summary>
    /// Returns the corners counter-clockwise on the map. A corner between two streets is round, so that trailers can turn there.
    /// </summary>
    static Vector2[] Outline(Block block, float inset)
    {
        var (min, max) = (block.Min + new Vector2(inset), block.Max - new Vector2(inset));
        return
        [
            .. Corner(new(max.X, max.Y), 0, Radius(block, Sides.North | Sides.East)),
            .. Corner(new(min.X, max.Y), 1, Radius(block, Sides.North | Sides.West)),
            .. Corner(new(min.X, min.Y), 2, Radius(block, Sides.South | Sides.West)),
            .. Corner(new(max.X, min.Y), 3, Radius(block, Sides.South | Sides.East)),
        ];

        // The radius shrinks with the inset, so the arcs share a centre: 5 at the edge, 0.5 at the
        // pavement's inner side. An inset above KerbRadius would make it negative.
        float Radius(Block b, Sides both) => (b.Streets & both) == both ? KerbRadius - inset : 0;
    }

    static IEnumerable<Vector2> Corner(Vector2 corner, int quarter, float radius)
    {
        var center = corner - new Vector2(quarter is 0 or 3 ? radius : -radius, quarter < 2 ? radius : -radius);
        for (var i = 0; i < CornerPoints; i++)
        {
            // Quarter 1 with i = 2 gives 135 degrees, the middle of the north-west arc.
            var (s, c) = MathF.SinCos((quarter + i / (CornerPoints - 1f)) * MathF.PI / 2);
            yield return center + new Vector2(c, s) * radius;
        }
    }

    static Vector3 At(Vector2 p, float height) => new(p.X, height, p.Y);
}
