using System.Numerics;
using Streethaul.Driving;

namespace Streethaul.Content.Samples;

/// <summary>Makes the trees between the camera and the player see-through.</summary>
sealed class SeesThroughTrees : SceneComponent
{
    /// <summary>Metres that leaves have to keep from the line between the camera and the player.</summary>
    const float Margin = 0.5f;

    readonly List<TreeInMesh> trees = [];
    readonly HashSet<TreeInMesh> blocking = [];
    readonly CrownFader crowns = new();
    WatchedPlace watched = null!;

    /// <summary>Runs after the camera has moved.</summary>
    public override int Order => 1600;

    protected override void Wake() => watched = new(Host);

    protected override void FirstFrame() =>
        trees.AddRange(Host.FindAll<MeshRenderer>()
            .Where(static shown => TreeModels.Limes.Contains(shown.Mesh))
            .Select(static shown => new TreeInMesh(shown, Trunk: Vector3.Zero)));

    protected override void LateFrame()
    {
        blocking.Clear();
        if (watched.Find() is { } place)
            foreach (var tree in trees)
                if (!tree.Renderer.IsDestroyed && crowns.BlocksView(tree, Transform.Position, place, Margin, Margin))
                    blocking.Add(tree);
        crowns.Advance(Host.Time.UnscaledDelta, blocking);
    }

    protected override void Removed() => crowns.Destroy();
}
