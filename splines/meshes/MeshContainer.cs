namespace Streethaul.Splines;

/// <summary>
/// One mesh component of a bent object, a renderer or a collider. It remembers the unbent mesh; the component shows a copy
/// of its own that is bent.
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

    /// <summary>How often the mesh is divided before it is bent; 0 takes it as it is.</summary>
    public int Resolution { get; set; }

    /// <summary>Only lengths along the spline count when the mesh is divided.</summary>
    public bool OnlyZResolution { get; set; }

    /// <summary>Chooses the resolution by how sharply the spline turns under the object.</summary>
    public bool AutoResolution { get; set; }

    /// <summary>Higher divides more, up to 2.</summary>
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

    // ---- look ----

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

    // ---- keys in the cache of meshes ----

    /// <summary>Names the bent copy; no other object shares it.</summary>
    public string GetMeshKey() => keys.Mesh;

    /// <summary>Names what all objects of a scene with the same unbent mesh share.</summary>
    public string GetDataKey() => keys.Data;

    public void UpdateKeys() => keys.Update();

    /// <summary>The scene whose end also ends what was cached for this component.</summary>
    public string GetCachedSceneName() => keys.SceneName;
}
