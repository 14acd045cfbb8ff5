/*
 * Turns a straight skeleton into a flat mesh whose vertices range from the outer to the inner
 * colour. Of takes the points and triangles from the skeleton, and Colors computes one colour per
 * point. If there are no triangles, success stays false.
 */
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Creates the mesh of an area with holes. The colour of a vertex tells how far it is from the outline.</summary>
static class InsetMesh
{
    public static PolygonMeshInfo Of(
        StraightSkeleton? inset,
        Color outer,
        Color inner,
        float renderHeight,
        Vector3 centroid,
        bool colorByInsetDistance)
    {
        var info = new PolygonMeshInfo { renderHeight = renderHeight, centroid = centroid };
        if (inset is not { points.Length: > 2 })
            return info;
        var triangles = inset.triangulateFull();
        if (triangles.Length == 0)
            return info;
        info.vertices = [.. inset.getVertices3d(0, 0)];
        info.triangles = triangles;
        info.normals = FlatMesh.UpwardNormals(info.vertices.Length);
        info.uvs = inset.points;
        info.vertexColors = Colors(inset, outer, inner, colorByInsetDistance);
        info.success = true;
        return info;
    }

    static Color[] Colors(StraightSkeleton inset, Color outer, Color inner, bool byDistance)
    {
        var farthest = byDistance ? inset.distances.Max() : 0;
        // With a greatest distance of 8, a point at 2 is a quarter of the way to the inner colour.
        // If the greatest is 0, or distances aren't wanted, inner points get one colour and the
        // rest the other.
        if (farthest > 0)
            return Array.ConvertAll(inset.distances, d => Color.Lerp(outer, inner, Math.Clamp(d / farthest, 0, 1)));
        var colors = new Color[inset.points.Length];
        Array.Fill(colors, outer);
        foreach (var point in inset.getInnerPoints())
            colors[point] = inner;
        return colors;
    }
}
