/*
 * Three tables hold the bent meshes, the subdivided originals and the vertex data, with each entry
 * filed under a scene name. The fetch methods look up a key first and compute and store the entry
 * only if it is missing or its mesh was destroyed. Source decides whether the original or its
 * subdivided form is used. Unloading a scene clears its entries from all three tables.
 */
namespace Streethaul.Splines;

/// <summary>Stores the bent meshes of one host, and the data from which they are computed.</summary>
sealed class MeshCache
{
    public readonly SceneTable<Mesh> InstanceMeshes = new();
    public readonly SceneTable<DividedMesh> DividedMeshes = new();
    public readonly SceneTable<OriginData> Origins = new();

    public static MeshCache Of(Host host) => host.ServiceOrNew(static host =>
    {
        var cache = new MeshCache();
        host.SceneUnloaded += scene => cache.Clear(scene.Name);
        return cache;
    });

    public Mesh? FetchInstanceMesh(MeshContainer mc)
    {
        if (mc.originMesh is null)
            return null;
        var key = mc.GetMeshKey();
        if (InstanceMeshes.Find(key) is { IsDestroyed: false } known)
            return known;
        // Bending needs its own copy, because the source is also read for the origin data. Source
        // can't return null here, as originMesh was checked above.
        var copy = MeshUtility.Copy(Source(mc)!);
        // The name must equal the key, because HandleCachedResources looks up a mesh by its name.
        copy.Name = key;
        InstanceMeshes.Set(key, copy, mc.GetCachedSceneName());
        return copy;
    }

    public void AddOrUpdateInstanceMesh(MeshContainer mc)
    {
        if (mc.GetInstanceMesh() is not { } mesh)
            return;
        mesh.Name = mc.GetMeshKey();
        InstanceMeshes.Set(mesh.Name, mesh, mc.GetCachedSceneName());
        // The origin data is computed anew even if the key is known, so it matches the current
        // source.
        Origins.Set(mc.GetDataKey(), new OriginData(Source(mc)), mc.GetCachedSceneName());
    }

    public OriginData FetchOrigin(MeshContainer mc)
    {
        if (Origins.Find(mc.GetDataKey()) is { } known)
            return known;
        var data = new OriginData(Source(mc));
        Origins.Set(mc.GetDataKey(), data, mc.GetCachedSceneName());
        return data;
    }

    /// <summary>
    /// The lookup comes first, so a stored mesh is returned even if the container has no original
    /// any more.
    /// </summary>
    public DividedMesh? FetchDivided(MeshContainer mc)
    {
        if (DividedMeshes.Find(mc.GetDataKey()) is { Mesh.IsDestroyed: false } known)
            return known;
        if (mc.originMesh is null)
            return null;
        var mesh = MeshUtility.GetSubdividedOriginalMesh(
            mc.originMesh,
            mc.Resolution,
            mc.OnlyZResolution,
            out var longestEdge,
            out var mostDivisions)!;
        var divided = new DividedMesh(mesh, longestEdge, mostDivisions);
        DividedMeshes.Set(mc.GetDataKey(), divided, mc.GetCachedSceneName());
        return divided;
    }

    /// <summary>The original mesh, subdivided if necessary, from which the bent one is computed.</summary>
    public Mesh? Source(MeshContainer mc) => mc.Resolution > 0 ? FetchDivided(mc)?.Mesh : mc.originMesh;

    /// <summary>
    /// Divided and bent meshes are destroyed with their entries, so no reference to them may be
    /// used afterwards.
    /// </summary>
    public void Clear(string sceneName)
    {
        Origins.Clear(sceneName, static _ => { });
        DividedMeshes.Clear(sceneName, static divided => divided.Mesh.Destroy());
        InstanceMeshes.Clear(sceneName, static mesh => mesh.Destroy());
    }
}
