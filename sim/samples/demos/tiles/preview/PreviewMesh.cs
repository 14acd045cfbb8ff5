/*
 * Builds a preview from a template tile by taking over its sizes, page, variant and connection
 * flags and making one MeshData for each renderer. The parts have no material until SetMaterial of
 * the base class calls SetMaterialInternal, so that call must come before any change of colour.
 */
namespace Streethaul.Sim.Samples.Demos;

public sealed class MeshData
{
    public required Mesh Mesh;
    public Material? Material;
    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;
}

/// <summary>A preview that looks like the tiles of a template.</summary>
public sealed class PreviewMesh : PreviewMeshBase
{
    const string ColorName = "_Color";
    static readonly PropertyId ColorID = ColorName;

    public PreviewMesh(RuntimeRoadTile template)
    {
        var view = template.runtimeRoadTileView!;
        // The index counts Renders but reads Filters, so Filters needs at least as many entries.
        for (var i = 0; i < view.Renders.Count; i++)
            Meshes.Add(new MeshData { Mesh = view.Filters[i] });
        TileSize = template.TileSize;
        CellSize = template.cellSize;
        RecalculationType = template.RecalculationType;
        Page = template.Page;
        TemplateType = template.TemplateType;
        Variant = template.Variant;
        SideOfOtherPage = template.SideOfOtherPage;
        ConnectionFlagArray = template.GetFlagArray();
    }

    public List<MeshData> Meshes { get; } = [];
    public override PropertyId CurrentColorID => ColorID;
    /// <summary>
    /// A template without renderers gives an empty list. Returning false then keeps PreviewService
    /// from reading Meshes[0].
    /// </summary>
    public override bool IsRendered => base.IsRendered && Meshes.Count > 0;

    protected override void SetMaterialInternal(Material material)
    {
        foreach (var part in Meshes)
            part.Material = material;
    }

    protected override void SetColorInternal(Color color)
    {
        foreach (var part in Meshes)
            part.Material!.SetColor(ColorID, color);
    }
}
