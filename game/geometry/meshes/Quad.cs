/*
 * Makes quads from four corners, either as data for a wall or directly in a mesh on the ground.
 */
using System.Numerics;

namespace Streethaul.Geometry;

static class Quad
{
    /// <summary>
    /// Two triangles that share the diagonal from 0 to 2. They run against the order of the
    /// corners, so corners on the ground must be counter-clockwise from above to give clockwise
    /// triangles.
    /// </summary>
    static readonly int[] quadTriangles = [2, 1, 0, 0, 3, 2];
    static readonly Vector2[] quadUVs = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];

    /// <summary>Uses the array of texture coordinates itself, not a copy.</summary>
    public static PolygonMeshInfo Wall(Vector3 start, Vector3 end, Vector3 normal, Vector3 height, Vector2[] uvs) => new()
    {
        vertices = [start, start + height, end + height, end],
        triangles = [.. quadTriangles],
        normals = [normal, normal, normal, normal],
        uvs = uvs,
        success = true,
    };

    public static bool Fill(Mesh mesh, Vector3[] corners)
    {
        if (corners.Length != 4)
            return false;
        mesh.Positions = [.. corners];
        mesh.Triangles = [.. quadTriangles];
        mesh.SubMeshes = [];
        mesh.Normals = FlatMesh.UpwardNormals(4);
        mesh.Colors = [Color.White, Color.White, Color.White, Color.White];
        mesh.Uv = [.. quadUVs];
        // Tangents depend on the normals and texture coordinates, so those are set first.
        mesh.RecalculateTangents();
        mesh.RecalculateBounds();
        mesh.Changed();
        return true;
    }
}
