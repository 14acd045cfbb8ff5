using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Triangles as plain arrays; may be filled on any thread. The side from which a triangle's corners appear clockwise is
/// its front. The renderer uploads the arrays when <see cref="Version"/> has changed, so call <see cref="Changed"/>
/// after writing.
/// </summary>
public sealed class Mesh : EngineObject
{
    public const int MostUvs = 8;

    public string Name = "";
    public Vector3[] Positions = [];
    public int[] Triangles = [];

    /// <summary>
    /// How many entries of <see cref="Triangles"/> belong to each part with a material of its own, in order. Empty for a single part.
    /// </summary>
    public int[] SubMeshes = [];

    /// <summary>Empty or one per position, like every array below.</summary>
    public Vector3[] Normals = [];
    public Vector4[] Tangents = [];
    public Color[] Colors = [];

    /// <summary>The bone of a <see cref="Skeleton"/> that moves the vertex.</summary>
    public byte[] Bones = [];

    /// <summary>One for each bone: takes the mesh, as it was built, into the bone's own space.</summary>
    public Matrix4x4[] BindPoses = [];

    /// <summary>Data only: the renderer draws the mesh as it was built.</summary>
    public BlendShape[] BlendShapes = [];
    public readonly Vector2[]?[] Uvs = new Vector2[]?[MostUvs];
    public Bounds Bounds;

    MeshParts? parts;

    public int SubMeshCount => Math.Max(1, SubMeshes.Length);

    public int Version { get; private set; }

    /// <summary>Where the renderer looks first for its copy.</summary>
    public int RendererSlot;

    public Vector2[] Uv { get => Uvs[0] ?? []; set => Uvs[0] = value; }

    /// <summary>Some object in a picture has had the mesh, so the picture has to follow its changes.</summary>
    internal bool IsShown;

    /// <summary>Grows with every change of a mesh that is shown.</summary>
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

    /// <summary>Averages the faces that share a vertex, weighted by their area.</summary>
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

    /// <summary>Needs normals and texture coordinates.</summary>
    public void RecalculateTangents() => Tangents = MeshTangents.Calculate(this);

    /// <summary>Frees what the renderer keeps for the mesh.</summary>
    public void Destroy()
    {
        parts?.Destroy();
        MarkDestroyed();
    }

    internal Mesh Part(int index) => SubMeshes.Length < 2 ? this : (parts ??= new MeshParts(this))[index];
}
