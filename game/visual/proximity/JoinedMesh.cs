/*
 * Add collects meshes with their placements, and Fill writes them into one mesh, then empties the
 * list so that the instance can be used again. Fill goes through the parts twice: first to size
 * the arrays, then to copy. Only references are held, so a part must keep its data until Fill has
 * run.
 */
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Joins several meshes with vertex colours into one.</summary>
sealed class JoinedMesh
{
    readonly List<(Mesh Mesh, Matrix4x4 Placement)> parts = [];

    public void Add(Mesh mesh, in Matrix4x4 placement) => parts.Add((mesh, placement));

    /// <summary>Writes all parts into a mesh, and removes them from the list.</summary>
    public void Fill(Mesh mesh)
    {
        var vertices = 0;
        var triangles = 0;
        foreach (var (part, _) in parts)
        {
            vertices += part.Positions.Length;
            triangles += part.Triangles.Length;
        }
        mesh.Positions = new Vector3[vertices];
        mesh.Normals = new Vector3[vertices];
        mesh.Colors = new Color[vertices];
        mesh.Triangles = new int[triangles];
        // From here on, the totals serve as write positions.
        vertices = 0;
        triangles = 0;
        foreach (var (part, placement) in parts)
        {
            CopyVertices(part, placement, mesh, vertices);
            // Indices are shifted by the vertices already written: after a part with 4 vertices,
            // index 2 of the next becomes 6.
            for (var i = 0; i < part.Triangles.Length; i++)
                mesh.Triangles[triangles + i] = vertices + part.Triangles[i];
            vertices += part.Positions.Length;
            triangles += part.Triangles.Length;
        }
        parts.Clear();
        mesh.RecalculateBounds();
        mesh.Changed();
    }

    static void CopyVertices(Mesh part, in Matrix4x4 placement, Mesh mesh, int first)
    {
        for (var i = 0; i < part.Positions.Length; i++)
        {
            mesh.Positions[first + i] = Vector3.Transform(part.Positions[i], placement);
            // Normals are directions, so the translation of the placement must not be added.
            mesh.Normals[first + i] = Vector3.TransformNormal(part.Normals[i], placement);
        }
        part.Colors.CopyTo(mesh.Colors, first);
    }
}
