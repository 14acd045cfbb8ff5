using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Access to the bent meshes of the running game, and to the original data from which they are computed. When a scene is unloaded, its
/// meshes are removed.
/// </summary>
public static class HandleCachedResources
{
    static MeshCache Of(MeshContainer mc) => MeshCache.Of(mc.GetMeshComponent.Host);
    static MeshCache Current => MeshCache.Of(Host.Current ?? throw new InvalidOperationException("No host is running."));

    /// <summary>Returns the copy of the mesh that is bent for this container. Null if there is no original mesh.</summary>
    public static Mesh? FetchInstanceMesh(MeshContainer mc) => Of(mc).FetchInstanceMesh(mc);

    /// <summary>Stores the mesh that the component has already.</summary>
    public static void AddOrUpdateInstanceMesh(MeshContainer mc) => Of(mc).AddOrUpdateInstanceMesh(mc);

    public static bool IsInstanceMeshCached(Mesh mesh) => IsInstanceMeshCached(mesh.Name);
    public static bool IsInstanceMeshCached(string meshKey) => Current.InstanceMeshes.Contains(meshKey);

    /// <summary>Returns the original mesh, subdivided as the container's settings say.</summary>
    public static Mesh? FetchModifiedOriginalMesh(MeshContainer mc) => Of(mc).FetchDivided(mc)?.Mesh;

    public static float GetLongestEdgeFromModifiedOriginalMesh(MeshContainer mc) => Of(mc).FetchDivided(mc)?.LongestEdge ?? 0;

    // Containers with the same original mesh share these arrays, so they must not be changed.
    public static Vector3[] FetchOriginVertices(MeshContainer mc) => Of(mc).FetchOrigin(mc).Vertices;
    public static Vector3[] FetchOriginNormals(MeshContainer mc) => Of(mc).FetchOrigin(mc).Normals;
    public static Vector4[] FetchOriginTangents(MeshContainer mc) => Of(mc).FetchOrigin(mc).Tangents;

    /// <summary>For each vertex, its height above the lowest one.</summary>
    public static float[] FeatchProjecetionDeltaData(MeshContainer mc) => Of(mc).FetchOrigin(mc).Heights;

    public static int GetInstanceMeshCount() => Current.InstanceMeshes.Count;
    public static int GetModifiedOriginalMeshesCount() => Current.DividedMeshes.Count;
    public static int GetOriginMeshVerticesCount() => Current.Origins.Count;

    // The normals and tangents of a mesh are read together with its vertices, so the count is the same.
    public static int GetOriginMeshNormalsCount() => Current.Origins.Count;
    public static int GetOriginMeshTangentsCount() => Current.Origins.Count;

    public static void ClearScene(Scene scene) => MeshCache.Of(scene.Host).Clear(scene.Name);
}
