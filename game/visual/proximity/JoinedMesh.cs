using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Makes one mesh of those that several objects show.</summary>
static class JoinedMesh
{
    /// <param name="origin">Where the joined mesh will stand.</param>
    public static void Fill(Mesh mesh, List<SceneObject> objects, Vector3 origin)
    {
        var (vertices, triangles) = (0, 0);
        foreach (var o in objects)
        {
            vertices += MeshOf(o).Positions.Length;
            triangles += MeshOf(o).Triangles.Length;
        }
        (mesh.Positions, mesh.Normals, mesh.Colors, mesh.Triangles) = (new Vector3[vertices], new Vector3[vertices], new Color[vertices], new int[triangles]);
        (vertices, triangles) = (0, 0);
        foreach (var o in objects)
        {
            var part = MeshOf(o);
            var placement = o.Transform.World * Matrix4x4.CreateTranslation(-origin);
            for (var i = 0; i < part.Positions.Length; i++)
            {
                mesh.Positions[vertices + i] = Vector3.Transform(part.Positions[i], placement);
                mesh.Normals[vertices + i] = Vector3.TransformNormal(part.Normals[i], placement);
            }
            part.Colors.CopyTo(mesh.Colors, vertices);
            for (var i = 0; i < part.Triangles.Length; i++) mesh.Triangles[triangles + i] = vertices + part.Triangles[i];
            vertices += part.Positions.Length;
            triangles += part.Triangles.Length;
        }
        mesh.RecalculateBounds();
        mesh.Changed();
    }

    static Mesh MeshOf(SceneObject o) => o.Get<MeshRenderer>()!.Mesh!;
}
