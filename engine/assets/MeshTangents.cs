using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Calculates for each vertex the direction in which texture coordinate u grows, and in w the side (1 or -1) to which v grows.
/// </summary>
static class MeshTangents
{
    public static Vector4[] Calculate(Mesh mesh)
    {
        var positions = mesh.Positions;
        var uvs = mesh.Uv;
        if (mesh.Normals.Length != positions.Length || uvs.Length != positions.Length)
            return [];
        var along = new Vector3[positions.Length];
        var across = new Vector3[positions.Length];
        for (var i = 0; i + 2 < mesh.Triangles.Length; i += 3)
        {
            var a = mesh.Triangles[i];
            var b = mesh.Triangles[i + 1];
            var c = mesh.Triangles[i + 2];
            var first = positions[b] - positions[a];
            var second = positions[c] - positions[a];
            var uv1 = uvs[b] - uvs[a];
            var uv2 = uvs[c] - uvs[a];
            var area = uv1.X * uv2.Y - uv2.X * uv1.Y;
            if (area == 0)
                continue;
            var (u, v) = ((first * uv2.Y - second * uv1.Y) / area, (second * uv1.X - first * uv2.X) / area);
            foreach (var corner in (ReadOnlySpan<int>)[a, b, c])
            {
                along[corner] += u;
                across[corner] += v;
            }
        }

        var tangents = new Vector4[positions.Length];
        for (var i = 0; i < tangents.Length; i++)
        {
            var normal = mesh.Normals[i];
            var tangent = (along[i] - normal * Vector3.Dot(normal, along[i])).Normalized();
            tangents[i] = new Vector4(tangent, Vector3.Dot(Vector3.Cross(normal, tangent), across[i]) < 0 ? -1 : 1);
        }
        return tangents;
    }
}
