namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Shows the road tiles that the player is about to place. Each frame, the same renderers are assigned to the previews anew.
/// </summary>
public sealed class PreviewService : PreviewServiceBase<PreviewMesh>
{
    public int renderLayer;
    readonly List<MeshRenderer> renderers = [];

    protected override PreviewMesh CreatePreviewInternal(RuntimeRoadTile template, Vector3 position, Quaternion rotation) =>
        new(template) { Position = position, Rotation = rotation };

    /// <summary>It runs late in the frame, after all previews were moved.</summary>
    protected override void LateFrame()
    {
        var count = 0;
        foreach (var preview in previewMeshes)
            if (preview.IsRendered)
                Show(preview, count++);
        for (; count < renderers.Count; count++)
            renderers[count].IsVisible = false;
    }

    protected override void TurnedOff()
    {
        foreach (var renderer in renderers)
            renderer.IsVisible = false;
    }

    void Show(PreviewMesh preview, int number)
    {
        if (number == renderers.Count)
            renderers.Add(AddRenderer());
        var renderer = renderers[number];
        var shape = preview.Meshes[0];
        if (renderer.Mesh != shape.Mesh)
            renderer.Mesh = shape.Mesh;
        if (renderer.Material != shape.Material)
            renderer.Material = shape.Material;
        renderer.Object.Layer = renderLayer;
        renderer.Transform.Place(preview.Position, preview.Rotation);
        renderer.IsVisible = true;
    }

    MeshRenderer AddRenderer() => Object.Scene.Create("Preview", Object).Add<MeshRenderer>(r => r.CastsShadow = false);
}
