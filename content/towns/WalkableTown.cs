namespace Streethaul.Content;

/// <summary>
/// The town's part of the navigation mesh. It is removed together with the town, because the host keeps the mesh when the scene changes.
/// </summary>
sealed class WalkableTown : SceneComponent
{
    readonly List<BoxCollider> holes = [];
    WalkableOutline? ground;

    NavigationMesh Mesh => NavigationMesh.Of(Host);

    public static WalkableTown Of(Town town) => town.Root.GetOrAdd<WalkableTown>();

    public void Lay(WalkableOutline outline)
    {
        ground = outline;
        Mesh.Add(outline);
    }

    public void CutOut(BoxCollider box)
    {
        holes.Add(box);
        Mesh.SetHole(box, new NavigationHole(box.Transform.ToWorld(box.Center), box.Transform.Rotation, box.Size / 2));
    }

    protected override void Removed()
    {
        if (ground is not null)
            Mesh.Remove(ground);
        foreach (var box in holes)
            Mesh.SetHole(box, null);
    }
}
