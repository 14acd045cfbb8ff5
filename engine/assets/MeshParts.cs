namespace Streethaul.Engine;

/// <summary>
/// The sub-meshes of a mesh as separate meshes with shared vertices. The renderer needs them, since it draws one material at a time.
/// </summary>
sealed class MeshParts(Mesh whole)
{
    Mesh[] parts = [];
    int version = -1;

    public Mesh this[int index]
    {
        get
        {
            if (version != whole.Version || parts.Length != whole.SubMeshes.Length)
                Update();
            return parts[index];
        }
    }

    void Update()
    {
        version = whole.Version;
        if (parts.Length != whole.SubMeshes.Length)
        {
            Destroy();
            parts = Array.ConvertAll(whole.SubMeshes, _ => new Mesh { Name = whole.Name });
        }
        var first = 0;
        for (var i = 0; i < parts.Length; i++)
        {
            var end = first + whole.SubMeshes[i];
            var part = parts[i];
            part.Positions = whole.Positions;
            part.Normals = whole.Normals;
            part.Tangents = whole.Tangents;
            part.Colors = whole.Colors;
            whole.Uvs.CopyTo(part.Uvs, 0);
            part.Triangles = whole.Triangles[first..end];
            part.Bounds = whole.Bounds;
            part.Changed();
            first = end;
        }
    }

    public void Destroy()
    {
        foreach (var part in parts)
            part.Destroy();
        parts = [];
    }
}
