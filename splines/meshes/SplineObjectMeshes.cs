namespace Streethaul.Splines;

/// <summary>Manages the meshes of a spline object: its renderers and colliders, and their bent copies.</summary>
public static class SplineObjectMeshes
{
    /// <summary>
    /// Renderers are stored before colliders, because a collider with the same original mesh uses the renderer's bent mesh.
    /// </summary>
    public static void AddMeshContainer(this SplineObject so, MeshContainer mc) =>
        so.meshContainers.Insert(mc.MeshComponentIsMeshHolder ? 0 : so.meshContainers.Count, mc);

    public static void RemoveMeshContainer(this SplineObject so, MeshContainer mc) => so.meshContainers.Remove(mc);
    public static void RemoveMeshContainerAt(this SplineObject so, int index) => so.meshContainers.RemoveAt(index);
    public static void ClearMeshContainers(this SplineObject so) => so.meshContainers.Clear();

    /// <summary>Adds the object's own renderers and colliders that have a mesh and aren't in the list yet.</summary>
    public static void SyncMeshContainers(this SplineObject so)
    {
        foreach (var component in so.Object.Components)
        {
            if (component is not (MeshRenderer { Mesh: not null } or MeshCollider { Mesh: not null }))
                continue;
            if (so.meshContainers.Exists(known => known.ContainsMeshComponent(component)))
                continue;
            var container = new MeshContainer(component);
            container.RenderMesh(so.meshRendered);
            so.AddMeshContainer(container);
        }
    }

    /// <summary>
    /// Gives each component its own copy of the mesh, to be bent. The object is hidden until it has been bent for the first time.
    /// </summary>
    public static void SyncInstanceMeshesFromCache(this SplineObject so)
    {
        foreach (var container in so.meshContainers)
        {
            var old = container.GetInstanceMesh();
            var copy = HandleCachedResources.FetchInstanceMesh(container);
            container.SetInstanceMesh(copy);
            if (copy == old)
                continue;
            so.MarkVersionDirty();
            so.RenderMeshInternal(false);
        }
    }

    /// <summary>Adds bent meshes that were stored with the scene to the cache.</summary>
    public static void CacheUntrackedInstanceMeshes(this SplineObject so)
    {
        foreach (var container in so.meshContainers)
        {
            var mesh = container.GetInstanceMesh();
            if (mesh is null
                || container.originMesh is null
                || mesh == container.originMesh
                || HandleCachedResources.IsInstanceMeshCached(mesh))
                continue;
            HandleCachedResources.AddOrUpdateInstanceMesh(container);
            if (so.canInternallyChangeRenderState)
                container.RenderMesh(true);
        }
    }

    /// <summary>Only the first call has an effect.</summary>
    public static void EnsureMeshesInitialized(this SplineObject so)
    {
        if (so.initializedMeshes)
            return;
        so.initializedMeshes = true;
        if (so.Type != SplineObjectType.DEFORMATION)
            return;
        so.CacheUntrackedInstanceMeshes();
        so.SyncMeshContainers();
        if (so.meshMode != MeshMode.DO_NOTHING)
            so.SyncInstanceMeshesFromCache();
    }

    public static void SetInstanceMeshesToOriginMesh(this SplineObject so)
    {
        foreach (var container in so.meshContainers)
            if (container.originMesh is not null)
                container.SetInstanceMeshToOriginMesh();
    }

    /// <summary>Removes the meshes from the components. They stay in the cache.</summary>
    public static void DestroyAllInstanceMeshes(this SplineObject so)
    {
        foreach (var container in so.meshContainers)
            container.SetInstanceMesh(null);
    }

    // ---- preparing the copies, or restoring parts of the original mesh ----

    /// <summary>Resets the copies, and then changes them according to the object's settings for mirroring and normals.</summary>
    internal static void PrepareForBending(this SplineObject so)
    {
        so.SetOriginTrianglesOnAll();
        if (so.NormalType == NormalType.VANTREL_CALCULATED_SEAMLESS)
            so.SetSeamlessTrianglesOnAll();
        if (so.MirrorDeformation)
            so.ReverseTrianglesOnAll();
        if (so.NormalType != NormalType.DO_NOT_CALCULATE)
            return;
        so.SetOriginNormalsOnAll();
        so.SetOriginTangentsOnAll();
    }

    public static void ReverseTrianglesOnAll(this SplineObject so) => so.OnAllBent((_, mesh) => MeshUtility.ReverseTriangles(mesh));
    public static void SetOriginNormalsOnAll(this SplineObject so) =>
        so.OnAllBent((mc, mesh) => mesh.Normals = [.. HandleCachedResources.FetchOriginNormals(mc)]);
    public static void SetOriginTangentsOnAll(this SplineObject so) =>
        so.OnAllBent((mc, mesh) => mesh.Tangents = [.. HandleCachedResources.FetchOriginTangents(mc)]);
    public static void SetOriginTrianglesOnAll(this SplineObject so) =>
        so.OnAllBent((mc, mesh) => mesh.Triangles = MeshCache.Of(so.Host).Source(mc)!.Triangles);
    public static void SetSeamlessTrianglesOnAll(this SplineObject so) => so.OnAllBent((mc, _) => MeshUtility.SetSeamlessTriangles(mc));

    /// <summary>
    /// Calls the function once for each bent copy, even if a renderer and a collider share it. Skips copies with an outdated resolution,
    /// because they will be replaced.
    /// </summary>
    static void OnAllBent(this SplineObject so, Action<MeshContainer, Mesh> change)
    {
        var done = new HashSet<Mesh>();
        foreach (var container in so.meshContainers)
        {
            if (container.GetInstanceMesh() is not { } mesh || mesh.Name != container.GetMeshKey() || !done.Add(mesh))
                continue;
            change(container, mesh);
            mesh.Changed();
        }
    }
}
