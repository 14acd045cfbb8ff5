using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Triangles as plain arrays, which may be filled on any thread. The front of a triangle is the side from which its corners appear
/// clockwise. Call <see cref="Changed"/> after writing to the arrays, so that the renderer uploads them again.
/// </summary>
public sealed class Mesh : EngineObject
{
    public const int MostUvs = 8;

    public string Name = "";
    public Vector3[] Positions = [];
    public int[] Triangles = [];

    /// <summary>
    /// The parts of the mesh that have different materials: the number of entries of <see cref="Triangles"/>
    /// for each, in order. Empty for one part.
    /// </summary>
    public int[] SubMeshes = [];

    /// <summary>Has one entry per position or is empty, like tangents, colours, bones and texture coordinates.</summary>
    public Vector3[] Normals = [];
    public Vector4[] Tangents = [];
    public Color[] Colors = [];

    /// <summary>For each vertex, the index of the bone in the <see cref="Skeleton"/> that moves it.</summary>
    public byte[] Bones = [];

    /// <summary>For each bone, the matrix from the mesh's original pose to the bone's own space.</summary>
    public Matrix4x4[] BindPoses = [];

    /// <summary>Other shapes of the mesh. They are only stored: the renderer ignores them.</summary>
    public BlendShape[] BlendShapes = [];
    public readonly Vector2[]?[] Uvs = new Vector2[]?[MostUvs];
    public Bounds Bounds;

    MeshParts? parts;

    public int SubMeshCount => Math.Max(1, SubMeshes.Length);

    public int Version { get; private set; }

    /// <summary>A hint for the renderer: the place where it probably finds its copy of the mesh.</summary>
    public int RendererSlot;

    public Vector2[] Uv { get => Uvs[0] ?? []; set => Uvs[0] = value; }

    /// <summary>Whether the mesh has ever been drawn. Only then do its changes matter to the pictures that follow.</summary>
    internal bool IsShown;

    /// <summary>Counts the changes of all meshes that have ever been drawn.</summary>
    internal static int ChangesOfShown => Volatile.Read(ref changesOfShown);
    static int changesOfShown;

    public void Changed()
    {
        Version++;
        if (IsShown)
            Interlocked.Increment(ref changesOfShown);
    }

    public void Clear()
    {
        Positions = [];
        Triangles = [];
        SubMeshes = [];
        Normals = [];
        Tangents = [];
        Colors = [];
        Bones = [];
        BindPoses = [];
        BlendShapes = [];
        Array.Clear(Uvs);
        Bounds = default;
        Changed();
    }

    public void RecalculateBounds() => Bounds = Bounds.Around(Positions);

    /// <summary>Sets each normal to the average of the triangles round the vertex, weighted by their area.</summary>
    public void RecalculateNormals()
    {
        var normals = new Vector3[Positions.Length];
        for (var i = 0; i + 2 < Triangles.Length; i += 3)
        {
            var a = Triangles[i];
            var b = Triangles[i + 1];
            var c = Triangles[i + 2];
            var face = Vector3.Cross(Positions[b] - Positions[a], Positions[c] - Positions[a]);
            normals[a] += face;
            normals[b] += face;
            normals[c] += face;
        }
        for (var i = 0; i < normals.Length; i++)
            normals[i] = normals[i].Normalized();
        Normals = normals;
    }

    /// <summary>Calculates the tangents from normals and texture coordinates, which must be set.</summary>
    public void RecalculateTangents() => Tangents = MeshTangents.Calculate(this);

    /// <summary>Frees the memory that the renderer uses for the mesh.</summary>
    public void Destroy()
    {
        parts?.Destroy();
        MarkDestroyed();
    }

    internal Mesh Part(int index) => SubMeshes.Length < 2 ? this : (parts ??= new MeshParts(this))[index];
}
