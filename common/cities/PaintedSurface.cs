/*
 * Answers whether any of the given meshes covers a point on the ground, whatever the height. The
 * constructor flattens the triangles and files them by square, so that Covers needs to test just
 * the triangles listed for the point's own square.
 */
using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Common;

/// <summary>Triangles seen from above, sorted into squares of ground.</summary>
sealed class PaintedSurface
{
    const float SquareSize = 20;

    readonly Dictionary<(int, int), List<(Vector2, Vector2, Vector2)>> squares = [];

    public PaintedSurface(IEnumerable<MeshRenderer> shown)
    {
        foreach (var r in shown)
        {
            var corners = Array.ConvertAll(r.Mesh!.Positions, p => Flat(r.Transform.ToWorld(p)));
            for (var i = 0; i < r.Mesh.Triangles.Length; i += 3)
                Add(corners[r.Mesh.Triangles[i]], corners[r.Mesh.Triangles[i + 1]], corners[r.Mesh.Triangles[i + 2]]);
        }
    }

    static Vector2 Flat(Vector3 p) => new(p.X, p.Z);
    /// <summary>
    /// Floor keeps squares equally large below zero: -5 falls into square -1, where a bare cast
    /// would give 0.
    /// </summary>
    static (int, int) SquareOf(Vector2 p) => ((int)MathF.Floor(p.X / SquareSize), (int)MathF.Floor(p.Y / SquareSize));

    /// <summary>
    /// Files the triangle under each square that its bounding box touches. One from 15 to 45 along
    /// X goes into columns 0, 1 and 2.
    /// </summary>
    void Add(Vector2 a, Vector2 b, Vector2 c)
    {
        var first = SquareOf(Vector2.Min(a, Vector2.Min(b, c)));
        var last = SquareOf(Vector2.Max(a, Vector2.Max(b, c)));
        for (var x = first.Item1; x <= last.Item1; x++)
            for (var y = first.Item2; y <= last.Item2; y++)
            {
                if (!squares.TryGetValue((x, y), out var list))
                    squares[(x, y)] = list = [];
                list.Add((a, b, c));
            }
    }

    /// <summary>
    /// The point must lie on the inner side of all three edges, which Side takes to be the right
    /// one, so triangles have to wind clockwise with X to the right and Z up.
    /// </summary>
    public bool Covers(Vector3 point)
    {
        var p = Flat(point);
        return squares.TryGetValue(SquareOf(p), out var list)
            && list.Exists(t => Side(t.Item1, t.Item2, p) && Side(t.Item2, t.Item3, p) && Side(t.Item3, t.Item1, p));
    }

    /// <summary>Whether the point lies inside the edge. A millimetre of tolerance makes points on an edge belong to both sides.</summary>
    static bool Side(Vector2 a, Vector2 b, Vector2 p) => (b.X - a.X) * (p.Y - a.Y) - (b.Y - a.Y) * (p.X - a.X) <= 1e-3f * (b - a).Length();
}
