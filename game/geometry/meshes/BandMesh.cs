using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Creates the mesh of an area with a strip along its border. The vertices of both rings have different colours, so that the border can
/// fade out.
/// </summary>
static class BandMesh
{
    public static PolygonMeshInfo Joined(
        List<Vector3>? outer,
        List<Vector3>? inner,
        Color outerColor,
        Color innerColor,
        float renderHeight,
        Vector3 centroid)
    {
        var info = new PolygonMeshInfo { renderHeight = renderHeight, centroid = centroid };
        if (outer is not { Count: > 2 } || inner is not { Count: > 2 })
            return info;
        if (PolygonTriangulation.Triangulate(inner) is not { Count: > 0 } triangles)
            return info;
        ConnectEdges(inner.Count, triangles, 0, inner.Count);
        Complete(info, inner, innerColor, outer, outerColor, triangles);
        return info;
    }

    /// <summary>Adds the triangles between two rings that have the same number of points.</summary>
    static void ConnectEdges(int ringCount, List<int> triangles, int baseOffset, int topOffset)
    {
        for (var i = 0; i < ringCount; i++)
        {
            var j = (i + 1) % ringCount;
            triangles.AddRange(baseOffset + i, topOffset + i, baseOffset + j, baseOffset + j, topOffset + i, topOffset + j);
        }
    }

    public static PolygonMeshInfo Filled(
        List<Vector3>? outer,
        List<Vector3>? inner,
        Color outerColor,
        Color innerColor,
        float renderHeight,
        Vector3 centroid)
    {
        var info = new PolygonMeshInfo { renderHeight = renderHeight, centroid = centroid };
        if (outer is not { Count: > 2 } || inner is not { Count: > 2 })
            return info;
        if (PolygonTriangulation.TriangulateWithHoles(outer, [inner]) is not { Count: > 0 } triangles)
            return info;

        // The inner ring is triangulated twice: first as a hole, which must run counter-clockwise, and then as the surface that fills the
        // hole, which must run clockwise. So it is reversed here.
        inner.Reverse();
        for (var i = 0; i < triangles.Count; i++)
            if (triangles[i] >= outer.Count)
                triangles[i] = 2 * outer.Count + inner.Count - 1 - triangles[i];
        if (PolygonTriangulation.Triangulate(inner) is not { Count: > 0 } fill)
            return info;
        foreach (var index in fill)
            triangles.Add(index + outer.Count);
        Complete(info, outer, outerColor, inner, innerColor, triangles);
        info.uvs = FlatMesh.PlanarUvs(info.vertices!);
        return info;
    }

    static void Complete(
        PolygonMeshInfo info,
        List<Vector3> first,
        Color firstColor,
        List<Vector3> second,
        Color secondColor,
        List<int> triangles)
    {
        info.vertices = [.. first, .. second];
        info.vertexColors = new Color[info.vertices.Length];
        Array.Fill(info.vertexColors, firstColor, 0, first.Count);
        Array.Fill(info.vertexColors, secondColor, first.Count, second.Count);
        info.triangles = [.. triangles];
        info.normals = FlatMesh.UpwardNormals(info.vertices.Length);
        info.success = true;
    }
}
