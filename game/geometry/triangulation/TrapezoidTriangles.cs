using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Converts the trapezoids inside the figure to triangles. Those that follow each other along one edge form a polygon between the edge and
/// a chain of points. A corner of the chain is cut off as soon as it is convex.
/// </summary>
sealed class TrapezoidTriangles
{
    readonly GrowingArray<int> chain = new(), triangles = new(256);

    /// <summary>Returns three indexes for each triangle, clockwise. The result is empty if the figure is faulty.</summary>
    public int[] Emit(TrapezoidMap map, Vector2[] points)
    {
        triangles.Clear();
        for (var i = 0; i < map.trapezoids.Count; i++)
        {
            ref readonly var trapezoid = ref map.trapezoids[i];
            if (!trapezoid.interior)
                continue;
            if (trapezoid.below.left == -1 && trapezoid.above.left != -1 && !CutCorners(map, points, i, true))
                return [];
            if (trapezoid.below.right == -1 && trapezoid.above.right != -1 && !CutCorners(map, points, i, false))
                return [];
        }
        return triangles.Items.ToArray();
    }

    bool CutCorners(TrapezoidMap map, Vector2[] points, int lowest, bool left)
    {
        var trapezoids = map.trapezoids;
        chain.Clear();
        chain.Add(trapezoids[lowest].bottom);
        chain.Add(trapezoids[lowest].top);
        var steps = 0;
        for (var at = Above(trapezoids[lowest], left); at != -1; at = Above(trapezoids[at], left))
        {
            if (++steps >= map.IterationLimit)
                return false;
            var top = trapezoids[at].top;
            while (chain.Count >= 2 && Bulges(points, chain[^2], chain[^1], top, left))
            {
                if (left)
                    AddTriangle(top, chain[^1], chain[^2]);
                else
                    AddTriangle(chain[^2], chain[^1], top);
                chain.RemoveLast();
            }
            chain.Add(top);
        }
        if (chain.Count != 2)
            Log.Error($"{("Mistake in triangulation right", chain.Count)}");
        return true;
    }

    static int Above(in Trapezoid trapezoid, bool left) => left ? trapezoid.above.left : trapezoid.above.right;

    static bool Bulges(Vector2[] points, int a, int b, int c, bool left)
    {
        var turn = GeneralGeometry.cross(points[b] - points[a], points[c] - points[b]);
        return left ? turn >= 0 : turn <= 0;
    }

    void AddTriangle(int a, int b, int c)
    {
        triangles.Add(a);
        triangles.Add(b);
        triangles.Add(c);
    }
}
