namespace Streethaul.Sim.Samples.Demos;

/// <summary>Creates and removes the previews of tiles.</summary>
public abstract class PreviewServiceBase : SceneComponent
{
    /// <param name="tile">
    /// Whether the preview replaces an existing tile. It then has the colour for existing tiles, not the one for new ones.
    /// </param>
    public abstract PreviewMeshBase CreatePreview(RuntimeRoadTile template, bool tile);
    public abstract PreviewMeshBase CreatePreview(RuntimeRoadTile template, Vector3 position, Quaternion rotation, bool tile);
    public abstract void DestroyPreview(PreviewMeshBase preview);
}

public abstract class PreviewServiceBase<T> : PreviewServiceBase where T : PreviewMeshBase
{
    public Material previewMaterial = null!;
    protected readonly List<T> previewMeshes = [];

    // Copies of the material, so that previews of new tiles and of existing ones can have different colours.
    Material newTileMaterial = null!;
    Material existingTileMaterial = null!;

    protected override void Wake()
    {
        newTileMaterial = previewMaterial.Copy();
        existingTileMaterial = previewMaterial.Copy();
    }

    public override PreviewMeshBase CreatePreview(RuntimeRoadTile template, bool tile) =>
        CreatePreview(template, Vector3.Zero, Quaternion.Identity, tile);

    public override PreviewMeshBase CreatePreview(RuntimeRoadTile template, Vector3 position, Quaternion rotation, bool tile)
    {
        var preview = CreatePreviewInternal(template, position, rotation);
        preview.SetMaterial(tile ? existingTileMaterial : newTileMaterial);
        previewMeshes.Add(preview);
        return preview;
    }

    public override void DestroyPreview(PreviewMeshBase preview)
    {
        if (preview is T typedPreview)
            previewMeshes.Remove(typedPreview);
    }

    protected abstract T CreatePreviewInternal(RuntimeRoadTile template, Vector3 position, Quaternion rotation);
}
