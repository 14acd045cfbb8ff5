using Streethaul.Driving;

namespace Streethaul.Content.Samples;

/// <summary>Makes the trees between the camera and the player see-through.</summary>
sealed class SeesThroughTrees : SceneComponent
{
    readonly List<(MeshRenderer Tree, Bounds Size)> trees = [];
    readonly HashSet<(MeshRenderer Tree, Vector3 Trunk)> blocking = [];
    readonly CrownFader crowns = new();

    /// <summary>Runs after the camera has moved.</summary>
    public override int Order => 1600;

    protected override void FirstFrame()
    {
        foreach (var shown in Host.FindAll<MeshRenderer>())
            if (shown.Mesh is { } mesh && TreeModels.Limes.Contains(mesh))
                trees.Add((shown, mesh.Bounds));
    }

    protected override void LateFrame()
    {
        blocking.Clear();
        if (VisibleWorld.Of(Host).LiveRig?.Follow is { Object.IsDestroyed: false } followed)
            foreach (var (tree, size) in trees)
                if (!tree.IsDestroyed && Hides(tree, size, followed.Position))
                    blocking.Add((tree, Vector3.Zero));
        crowns.Advance(Host.Time.UnscaledDelta, blocking);
    }

    bool Hides(MeshRenderer tree, Bounds size, Vector3 followed)
    {
        var crown = tree.Transform.Position + new Vector3(0, size.Max.Y - size.Extents.X, 0);
        var sight = Transform.Position - followed;
        var along = Math.Clamp(Vector3.Dot(crown - followed, sight) / sight.LengthSquared(), 0, 1);
        return Vector3.Distance(crown, followed + along * sight) < size.Extents.X;
    }

    protected override void Removed() => crowns.Destroy();
}
