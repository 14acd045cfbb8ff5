namespace Streethaul.Sim.Samples.Demos;

/// <summary>The visible parts of a tile.</summary>
public abstract class RuntimeRoadTileViewBase : SceneComponent
{
    public List<MeshRenderer> renders = [];

    /// <summary>
    /// The meshes for previews, one for each renderer. A preview only draws the first one, so this has to show the whole tile.
    /// </summary>
    public List<Mesh> filters = [];

    protected readonly List<Material?> sourceMaterials = [];

    public IReadOnlyList<MeshRenderer> Renders => renders;
    public IReadOnlyList<Mesh> Filters => filters;
    public bool Preview { get; set; }

    protected override void Wake() => sourceMaterials.AddRange(renders.Select(renderer => renderer.Material));

    public abstract void SwitchAvailableState(bool available);
    public abstract void SwitchVisibleState(bool isVisible);

    public virtual void SetMaterial(Material material)
    {
        foreach (var renderer in renders)
            renderer.Material = material;
    }

    /// <summary>Restores the materials that the tile had at first.</summary>
    public void ResetMaterial()
    {
        for (var i = 0; i < renders.Count; i++)
            renders[i].Material = sourceMaterials[i];
    }
}
