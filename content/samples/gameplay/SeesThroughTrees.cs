using System.Numerics;
using Streethaul.Driving;

namespace Streethaul.Content.Samples;

/// <summary>Makes the trees between the camera and the player see-through.</summary>
sealed class SeesThroughTrees : SceneComponent
{
    /// <summary>Metres that leaves have to keep from the line between the camera and the player.</summary>
    const float Margin = 0.5f;

    readonly List<MeshRenderer> trees = [];
    readonly HashSet<(MeshRenderer Tree, Vector3 Trunk)> blocking = [];
    readonly CrownFader crowns = new();

    /// <summary>Runs after the camera has moved.</summary>
    public override int Order => 1600;

    protected override void FirstFrame() =>
        trees.AddRange(Host.FindAll<MeshRenderer>().Where(static shown => TreeModels.Limes.Contains(shown.Mesh)));

    protected override void LateFrame()
    {
        blocking.Clear();
        if (VisibleWorld.Of(Host).LiveRig?.Follow is { Object.IsDestroyed: false } followed)
            foreach (var tree in trees)
                if (!tree.IsDestroyed && crowns.BlocksView(tree, Vector3.Zero, Transform.Position, followed.Position, Margin, Margin))
                    blocking.Add((tree, Vector3.Zero));
        crowns.Advance(Host.Time.UnscaledDelta, blocking);
    }

    protected override void Removed() => crowns.Destroy();
}
