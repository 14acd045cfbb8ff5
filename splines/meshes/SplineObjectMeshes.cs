namespace Streethaul.Splines;

/// <summary>The meshes of a spline object: which components carry them, and the copies that are bent.</summary>
public static class SplineObjectMeshes
{
    /// <summary>Renderers come first: their bent mesh is handed on to colliders with the same unbent one.</summary>
    public static void AddMeshContainer(this SplineObject so, MeshContainer mc) =>
        so.meshContainers.Insert(mc.MeshComponentIsMeshHolder ? 0 : so.meshContainers.Count, mc);

    public static void RemoveMeshContainer(this SplineObject so, MeshContainer mc) => so.meshContainers.Remove(mc);
    public static void RemoveMeshContainerAt(this SplineObject so, int index) => so.meshContainers.RemoveAt(index);
    public static void ClearMeshContainers(this SplineObject so) => so.meshContainers.Clear();

    /// <summary>Takes in mesh components of the object itself that carry a mesh by now.</summary>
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

    /// <summary>Gives each component its own copy to bend. The object stays hidden until the first bend ended.</summary>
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

    /// <summary>Goes on with bent meshes that came with the scene.</summary>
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

    /// <summary>Does something only the first time.</summary>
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

    /// <summary>Takes the meshes off the components; they stay in the cache.</summary>
    public static void DestroyAllInstanceMeshes(this SplineObject so)
    {
        foreach (var container in so.meshContainers)
            container.SetInstanceMesh(null);
    }

    // ---- back to the unbent mesh, or away from it ----

    /// <summary>Makes the bent copies what mirroring and the kind of normals ask for, whatever they were before.</summary>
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

    /// <summary>A copy that a renderer and a collider share is changed once; one made for another resolution is about to go.</summary>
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
