namespace Streethaul.Splines;

/// <summary>
/// A renderer or collider whose mesh is bent. It holds the original mesh, while the component shows a bent copy.
/// </summary>
public sealed class MeshContainer
{
    const float leastBias = -10, mostBias = 1.9999f;

    internal readonly MeshRenderer? meshHolder;
    internal readonly MeshCollider? meshCollider;
    internal Mesh? originMesh;
    readonly MeshKeys keys;
    float autoBias = 1;

    public MeshContainer(Component component)
    {
        meshHolder = component as MeshRenderer;
        meshCollider = component as MeshCollider;
        if (meshHolder is null && meshCollider is null)
            throw new InvalidOperationException("Both MeshHolder and MeshCollider cant be null.");
        originMesh = GetInstanceMesh();
        keys = new MeshKeys(this);
    }

    /// <summary>How often the mesh is subdivided before it is bent; 0 means not at all.</summary>
    public int Resolution { get; set; }

    /// <summary>If true, only the length of edges along the spline decides which ones are divided.</summary>
    public bool OnlyZResolution { get; set; }

    /// <summary>If true, the resolution is chosen automatically: it is higher where the spline bends sharply.</summary>
    public bool AutoResolution { get; set; }

    /// <summary>Influences the automatic resolution. Higher values increase it; the maximum is 2.</summary>
    public float AutoBias
    {
        get => autoBias;
        set => autoBias = MathF.Round(Math.Clamp(value, leastBias, mostBias) * 100) / 100;
    }

    public bool MeshComponentIsMeshHolder => meshHolder is not null;

    public bool ContainsMeshComponent(Component? component) =>
        component is not null && (component == meshHolder || component == meshCollider);

    public Component GetMeshComponent => (Component?)meshHolder ?? meshCollider!;

    // ---- meshes ----

    public Mesh? GetInstanceMesh() => meshCollider is not null ? meshCollider.Mesh : meshHolder!.Mesh;

    public void SetInstanceMesh(Mesh? mesh)
    {
        if (meshHolder is not null)
            meshHolder.Mesh = mesh;
        else
            meshCollider!.Mesh = mesh;
    }

    public void SetInstanceMeshToOriginMesh() => SetInstanceMesh(originMesh);
    public Mesh? GetOriginMesh() => originMesh;
    public void SetOriginMesh(Mesh? mesh) => originMesh = mesh;

    // ---- visibility and materials ----

    public void RenderMesh(bool value)
    {
        if (meshHolder is not null)
            meshHolder.IsVisible = value;
    }

    public bool IsMeshRendered => meshHolder is { IsVisible: true };
    public int MaterialCount => meshHolder?.Materials.Count ?? 0;

    public void GetMaterials(List<Material> list)
    {
        list.Clear();
        if (IsHolderFor("get materials"))
            list.AddRange(meshHolder!.Materials);
    }

    public Material? GetMaterialAtIndex(int index) => IsHolderFor("get material") ? meshHolder!.Materials[index] : null;

    public void SetMaterialAtIndex(int index, Material material)
    {
        if (!IsHolderFor("set material"))
            return;
        Material[] materials = [.. meshHolder!.Materials];
        materials[index] = material;
        meshHolder.Materials = materials;
    }

    public void SetOriginMeshAndMaterials(Mesh mesh, IReadOnlyList<Material> materials)
    {
        if (!IsHolderFor("set origin mesh and materials"))
            return;
        originMesh = mesh;
        meshHolder!.Materials = materials;
    }

    bool IsHolderFor(string purpose)
    {
        if (meshHolder is not null)
            return true;
        Log.Error($"[Ormveld] Can't {purpose}, meshComponent is not a MeshHolder!");
        return false;
    }

    // ---- keys for the cache of meshes ----

    /// <summary>The key of the bent copy. It is unique for each container.</summary>
    public string GetMeshKey() => keys.Mesh;

    /// <summary>The key of the data that all containers of a scene with the same original mesh and resolution share.</summary>
    public string GetDataKey() => keys.Data;

    public void UpdateKeys() => keys.Update();

    /// <summary>The name of the scene to which the cached data belongs. It is removed with that scene.</summary>
    public string GetCachedSceneName() => keys.SceneName;
}
