using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// The running host's bent meshes and the unbent data they are made from. Everything goes with the scene it was made for.
/// </summary>
public static class HandleCachedResources
{
    static MeshCache Of(MeshContainer mc) => MeshCache.Of(mc.GetMeshComponent.Host);
    static MeshCache Current => MeshCache.Of(Host.Current ?? throw new InvalidOperationException("No host is running."));

    /// <summary>The container's own copy to bend; none without an unbent mesh.</summary>
    public static Mesh? FetchInstanceMesh(MeshContainer mc) => Of(mc).FetchInstanceMesh(mc);

    /// <summary>Takes over a mesh that the component already carries.</summary>
    public static void AddOrUpdateInstanceMesh(MeshContainer mc) => Of(mc).AddOrUpdateInstanceMesh(mc);

    public static bool IsInstanceMeshCached(Mesh mesh) => IsInstanceMeshCached(mesh.Name);
    public static bool IsInstanceMeshCached(string meshKey) => Current.InstanceMeshes.Contains(meshKey);

    /// <summary>The unbent mesh, divided as the container asks.</summary>
    public static Mesh? FetchModifiedOriginalMesh(MeshContainer mc) => Of(mc).FetchDivided(mc)?.Mesh;

    public static float GetLongestEdgeFromModifiedOriginalMesh(MeshContainer mc) => Of(mc).FetchDivided(mc)?.LongestEdge ?? 0;

    // Shared by everything with the same unbent mesh: read only.
    public static Vector3[] FetchOriginVertices(MeshContainer mc) => Of(mc).FetchOrigin(mc).Vertices;
    public static Vector3[] FetchOriginNormals(MeshContainer mc) => Of(mc).FetchOrigin(mc).Normals;
    public static Vector4[] FetchOriginTangents(MeshContainer mc) => Of(mc).FetchOrigin(mc).Tangents;

    /// <summary>Per vertex the height above the lowest one.</summary>
    public static float[] FeatchProjecetionDeltaData(MeshContainer mc) => Of(mc).FetchOrigin(mc).Heights;

    public static int GetInstanceMeshCount() => Current.InstanceMeshes.Count;
    public static int GetModifiedOriginalMeshesCount() => Current.DividedMeshes.Count;
    public static int GetOriginMeshVerticesCount() => Current.Origins.Count;

    public static void ClearScene(Scene scene) => MeshCache.Of(scene.Host).Clear(scene.Name);
}
