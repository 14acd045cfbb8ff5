/*
 * Checks hulls in space and in the plane on point sets whose results can be counted by hand.
 * Regular grids are used on purpose, since points that share lines, planes and circles are the
 * hard cases for such code. The planar hulls come from two separate approaches, one by
 * triangulation and one by walking between points.
 */
using System.Numerics;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class HullTest
{
    /// <summary>A block of 5 × 5 × 5 points, so that most of them share a plane or a row with others.</summary>
    static readonly List<Vector3> block = [.. Enumerable.Range(0, 125).Select(i => new Vector3(i % 5, i / 5 % 5, i / 25))];
    /// <summary>
    /// A grid of 7 by 5 points away from the origin, with x from -20 to -14 and y from 3 to 7.
    /// </summary>
    static readonly List<Vector2> field = [.. Enumerable.Range(0, 35).Select(i => new Vector2(i % 7 - 20, i / 7 + 3))];

    [Fact]
    public void A_hull_encloses_its_points_from_outside()
    {
        ConcaveHullMesh.GenerateConvexHullMesh(block, out var vertices, out var triangles);
        // The points run from 0 to 4 on each axis, so the volume is 4 cubed. Inward triangles
        // would lower the sum.
        Assert.Equal(
            64,
            triangles.Chunk(3).Sum(t => Vector3.Dot(vertices[t[0]], Vector3.Cross(vertices[t[1]], vertices[t[2]]))) / 6,
            1e-3f);
        // Points in a single plane enclose no volume and must yield no triangles.
        ConcaveHullMesh.GenerateConvexHullMesh([.. field.Select(p => new Vector3(p, 1))], out _, out var flat);
        Assert.Empty(flat);
    }

    [Fact]
    public void Large_faces_are_left_out_unless_they_connect_small_ones()
    {
        // The base has an area of 0.5, the other three faces 15 or more. A limit of 0.6 therefore
        // leaves just the base.
        List<Vector3> spike = [new(0, 0, 0), new(1, 0, 0), new(0, 1, 0), new(0, 0, 30)];
        ConcaveHullMesh.GenerateConcaveMesh(spike, 100, out var vertices, out var triangles);
        Assert.Equal((4, 12), (vertices.Count, triangles.Count));
        ConcaveHullMesh.GenerateConcaveMesh(spike, 0.6f, out _, out triangles);
        Assert.Equal(3, triangles.Count);
        ConcaveHullMesh.GenerateConcaveMeshNoHoles(spike, out _, out triangles, 0.1f);
        Assert.Equal(12, triangles.Count);
    }

    [Fact]
    public void A_field_of_points_is_triangulated_once_and_outlined_by_its_border()
    {
        var triangles = ConcaveHullAlpha.DelaunayTriangulation(field);
        // The 6 by 4 cells give two triangles each. The negated cross product adds up to 24 only
        // if they all run clockwise without overlap.
        Assert.Equal((48, 24f), (triangles.Count, triangles.Sum(t => -GeneralGeometry.cross(t.B - t.A, t.C - t.A) / 2)));
        var ring = ConcaveHullAlpha.ComputeConcaveHull(field, 1.1f);
        // The border has 2 * (6 + 4) = 20 points, and the first is repeated to close the ring.
        Assert.Equal((21, ring[0]), (ring.Count, ring[^1]));
        Assert.Empty(ConcaveHullAlpha.ComputeConcaveHull(field, 1));
        // Three points come back as a closed triangle even though its sides are far longer than
        // the limit.
        Assert.Equal(4, ConcaveHullAlpha.ComputeConcaveHull([new(0, 0), new(9, 0), new(0, 9)], 1).Count);
    }

    [Fact]
    public void Steps_from_neighbour_to_neighbour_lead_round_the_points()
    {
        var hull = ConcaveHullNearestNeighbors.ComputeConcaveHull([new(1, 1), new(9, 1), new(5, 4), new(9, 9), new(1, 9)], 5);
        // The point (5, 4) lies inside and must be skipped.
        Assert.Equal([new(1, 1), new(9, 1), new(9, 9), new(1, 9)], hull.Take(4));
        foreach (var side in (Vector2[])[new(1, 0), new(-1, 0), new(0, 1), new(0, -1)])
            Assert.Equal(180, ConcaveHullNearestNeighbors.AngleBetween(side, Vector2.Zero, -side));
    }
}
