/*
 * Turns an outline and its holes into a solid block, and draws both rings in each frame.
 * PolygonMeshV1 fixes the winding first, then joins all rings into one array of points, whose
 * indices Triangulate and Sides share. The same points, moved up by the height, follow as the
 * second half, so a bottom index plus the bottom's length is the point above it.
 */
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// A debugging tool that creates a solid block from an outline with a hole. In both rings, the last point repeats the first.
/// </summary>
public sealed class PolygonMeshGenerator : SceneComponent
{
    public float extrusionHeight = 2;
    public List<Vector3> outerPolygon = Square(2), hole = Square(0.5f);

    static List<Vector3> Square(float half) =>
        [new(-half, 0, -half), new(half, 0, -half), new(half, 0, half), new(-half, 0, half), new(-half, 0, -half)];

    protected override void EachFrame()
    {
        foreach (var ring in (List<Vector3>[])[outerPolygon, hole])
            for (var i = 0; i < ring.Count; i++)
            {
                var from = Transform.ToWorld(ring[i]);
                DebugDraw.Line(from, Transform.ToWorld(ring[(i + 1) % ring.Count]), Color.White);
                DebugDraw.Line(from, from + Vector3.UnitY * 15, Color.White);
            }
    }

    /// <summary>Creates a scene object that shows the block.</summary>
    public void test()
    {
        if (!PolygonMeshV1(outerPolygon, [hole], extrusionHeight, out var mesh))
        {
            Log.Error("Mesh generation failed.");
            return;
        }
        HardEdges.CalculateHardEdgeNormals(ref mesh.Positions, ref mesh.Triangles, out mesh.Normals);
        Object.Scene.Create("ExtrudedPolygon", Object).Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = new Material(Shaders.Lit);
        });
    }

    /// <summary>
    /// Returns false with an empty mesh if the ring has fewer than 3 points or no triangles result.
    /// Rings may be reversed in place, so the caller's lists can change.
    /// </summary>
    public static bool PolygonMeshV1(List<Vector3>? ring, List<List<Vector3>> holes, float height, out Mesh mesh)
    {
        mesh = new Mesh();
        if (ring is not { Count: > 2 })
        {
            Log.Error("The main polygon must have at least 3 vertices.");
            return false;
        }
        // Counts distinct points, because the repeated last point would let a hole with only two
        // corners pass.
        holes = holes.FindAll(static hole => hole.Distinct().Count() > 2);
        EnsureCorrectWinding(ring, holes);
        List<List<Vector3>> rings = [ring, .. holes];
        Vector3[] bottom = [.. rings.SelectMany(r => r)];
        var triangles = Triangulate(bottom, rings);
        if (triangles.Length == 0)
        {
            Log.Error("Triangulation failed.");
            return false;
        }
        mesh.Positions = [.. bottom, .. bottom.Select(p => p + Vector3.UnitY * height)];
        // Reversing the whole array turns each triangle over, (0, 1, 2) into (2, 1, 0), so the
        // bottom faces the other way from the top.
        mesh.Triangles = [.. Enumerable.Reverse(triangles), .. triangles.Select(i => i + bottom.Length), .. Sides(rings, bottom.Length)];
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
        mesh.Changed();
        return true;
    }

    /// <summary>Triangulates the rings without the last point of each, which repeats the first.</summary>
    static int[] Triangulate(Vector3[] points, List<List<Vector3>> rings)
    {
        var starts = new List<int>();
        var ends = new List<int>();
        var first = 0;
        foreach (var ring in rings)
        {
            // The repeated point gets no edge but keeps its index, since first moves on by the
            // full ring.Count: two squares of 5 points give the edges 0-1 to 3-0 and 5-6 to 8-5.
            var count = ring[0] == ring[^1] ? ring.Count - 1 : ring.Count;
            for (var i = 0; i < count; i++)
            {
                starts = [.. starts, first + i];
                ends = [.. ends, first + (i + 1) % count];
            }
            first += ring.Count;
        }
        return PolygonTriangulationWithHoles.triangulate(Array.ConvertAll(points, p => new Vector2(p.X, p.Z)), [.. starts], [.. ends]);
    }

    static IEnumerable<int> Sides(List<List<Vector3>> rings, int top)
    {
        var first = 0;
        foreach (var ring in rings)
        {
            // With 10 bottom points, the first wall is 0, 10, 1 and 10, 11, 1. No wrap-around is
            // needed, because the repeated last point closes the ring.
            for (var i = first; i < first + ring.Count - 1; i++)
                foreach (var corner in (int[])[i, top + i, i + 1, top + i, top + i + 1, i + 1])
                    yield return corner;
            first += ring.Count;
        }
    }

    /// <summary>As seen from above. The last point of the ring must repeat the first.</summary>
    public static bool IsClockwise(List<Vector3> ring)
    {
        // The sum is twice the ring's signed area. Square(2) gives -16 + 0 - 16 + 0 = -32, so it
        // counts as counter-clockwise.
        var sum = 0f;
        for (var i = 0; i + 1 < ring.Count; i++)
            sum += (ring[i + 1].X - ring[i].X) * (ring[i + 1].Z + ring[i].Z);
        return sum > 0;
    }

    /// <summary>Reverses rings where needed, so that the outline runs counter-clockwise and holes run clockwise.</summary>
    public static void EnsureCorrectWinding(List<Vector3> outer, List<List<Vector3>> holes)
    {
        if (IsClockwise(outer))
            outer.Reverse();
        foreach (var hole in holes)
            if (!IsClockwise(hole))
                hole.Reverse();
    }
}
