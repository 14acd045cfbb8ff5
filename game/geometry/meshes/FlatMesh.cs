/*
 * Triangulates rings into meshes that lie flat and face up. OfRing uses the ring as given and adds
 * texture coordinates, OfAnyRing first makes a clockwise copy, and WithHoles handles holes through
 * FlatPolygon. The first two try ear clipping, check its area and fall back on the exact method,
 * while WithHoles tries the exact method first. If no triangles are found, success stays false and
 * the arrays stay unset.
 */
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Creates flat meshes on the ground.</summary>
static class FlatMesh
{
    const float AreaTolerance = 0.01f;

    public static PolygonMeshInfo OfRing(Vector3[]? ring, Vector3 centroid)
    {
        var info = new PolygonMeshInfo { centroid = centroid };
        if (ring is not { Length: > 2 } || !Triangulate(ring, out var triangles))
            return info;
        // The mesh data keeps the ring itself as its vertices, so the caller must not change it
        // afterwards.
        Complete(info, ring, triangles);
        info.uvs = PlanarUvs(ring);
        return info;
    }

    public static PolygonMeshInfo OfAnyRing(Vector3[]? ring, Vector3 centroid, float renderHeight)
    {
        var info = new PolygonMeshInfo { centroid = centroid, renderHeight = renderHeight };
        if (ring is not { Length: > 2 })
            return info;
        Vector3[] clockwise = [.. ring];
        // A positive signed area means counter-clockwise. The copy is reversed, so the caller's
        // ring keeps its order.
        if (Rings.SignedArea(ring) > 0)
            Array.Reverse(clockwise);
        if (Triangulate(clockwise, out var triangles))
            Complete(info, clockwise, triangles);
        return info;
    }

    public static PolygonMeshInfo WithHoles(Vector3[] ring, Vector3[][] holes, Vector3 centroid, float renderHeight)
    {
        var info = new PolygonMeshInfo { centroid = centroid, renderHeight = renderHeight };
        var polygon = new FlatPolygon(ring, holes);
        if (polygon.points.Length <= 2)
            return info;
        var triangles = polygon.triangulate();
        // The indices refer to the polygon's own points, which include those of the holes, so the
        // vertices are taken from there.
        if (triangles.Length > 0)
            Complete(info, [.. polygon.getVertices3d(0)], triangles);
        else
            ClipEars(info, polygon);
        return info;
    }

    /// <summary>
    /// Triangulates by ear clipping. This still works where a very narrow part crosses itself by rounding, and the exact method fails.
    /// </summary>
    static void ClipEars(PolygonMeshInfo info, FlatPolygon polygon)
    {
        var outer = RingOf(polygon, 0, clockwise: true);
        var holes = Enumerable.Range(1, polygon.componentStart.Length - 1).Select(hole => RingOf(polygon, hole, clockwise: false)).ToList();
        var ears = holes.Count == 0
            ? PolygonTriangulation.Triangulate(outer)
            : PolygonTriangulation.TriangulateWithHoles(outer, [.. holes]);
        // The indices count through the outer ring and then through the holes, so the vertices
        // must be joined in the same order.
        if (ears is { Count: > 0 })
            Complete(info, [.. outer, .. holes.SelectMany(static hole => hole)], [.. ears]);
    }

    static List<Vector3> RingOf(FlatPolygon polygon, int component, bool clockwise)
    {
        var ring = polygon.verticesInComponent(component).Select(static point => new Vector3(point.X, 0, point.Y)).ToList();
        // Reverses the ring if it runs the wrong way. For a hole with a signed area of -12, both
        // sides of the comparison are false, so it is reversed and becomes counter-clockwise.
        if (Rings.SignedArea(Spans.Of(ring)) > 0 == clockwise)
            ring.Reverse();
        return ring;
    }

    static void Complete(PolygonMeshInfo info, Vector3[] vertices, int[] triangles)
    {
        info.vertices = vertices;
        info.triangles = triangles;
        info.normals = UpwardNormals(vertices.Length);
        info.success = true;
    }

    /// <summary>Uses ear clipping, which is quick. If its triangles don't cover the whole area, uses the slower exact method.</summary>
    static bool Triangulate(Vector3[] ring, out int[] triangles)
    {
        triangles = PolygonTriangulation.Triangulate(ring) is { } ears ? [.. ears] : [];
        if (triangles.Length == 0)
            return false;
        var area = MathF.Abs(Rings.SignedArea(ring));
        // A ring of 200 square metres passes if its triangles add up to between 198 and 202.
        if (MathF.Abs(TriangleArea.Of(ring, triangles) - area) <= area * AreaTolerance)
            return true;
        var thorough = new FlatPolygon(ring, []).triangulate();
        // If the exact method finds nothing, the ears are kept, so there is still a mesh, though
        // its area doesn't match.
        if (thorough.Length > 0)
            triangles = thorough;
        return true;
    }

    public static Vector3[] UpwardNormals(int count)
    {
        var normals = new Vector3[count];
        Array.Fill(normals, Vector3.UnitY);
        return normals;
    }

    /// <summary>One unit of the texture is one metre.</summary>
    public static Vector2[] PlanarUvs(Vector3[] vertices) => Array.ConvertAll(vertices, v => new Vector2(v.X, v.Z));
}
