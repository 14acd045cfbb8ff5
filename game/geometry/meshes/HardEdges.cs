using System.Numerics;

namespace Streethaul.Geometry;

static class HardEdges
{
    /// <summary>
    /// Gives each triangle its own vertices, whose normals are those of the triangle. So edges look sharp when they are lit.
    /// </summary>
    public static void CalculateHardEdgeNormals(ref Vector3[] vertices, ref int[] triangles, out Vector3[] normals)
    {
        var corners = new Vector3[triangles.Length];
        normals = new Vector3[triangles.Length];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = vertices[triangles[i]];
        for (var i = 0; i + 2 < corners.Length; i += 3)
            normals.AsSpan(i, 3).Fill(Vector3.Cross(corners[i + 1] - corners[i], corners[i + 2] - corners[i]).Normalized());
        vertices = corners;
        triangles = [.. Enumerable.Range(0, corners.Length)];
    }
}
