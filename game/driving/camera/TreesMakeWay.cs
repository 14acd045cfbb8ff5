using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Hides trees between a following camera and the truck. Lamps and signs are thin enough to look past.</summary>
public sealed class TreesMakeWay : SceneComponent
{
    const float CheckSeconds = 0.1f;

    /// <summary>Metres round the line of sight, and what counts as wide.</summary>
    const float Reach = 3.2f, Wide = 1.8f;

    /// <summary>Trunks are found at this height.</summary>
    const float TrunkHeight = 1.2f;

    /// <summary>From the eye towards the truck.</summary>
    static readonly float[] places = [0, 0.25f, 0.5f];

    public CameraRig rig = null!;
    public Transform truck = null!;

    readonly List<Collider> found = [];
    readonly HashSet<MeshRenderer> hidden = [], inTheWay = [];
    float t;

    /// <summary>After the camera has found its place.</summary>
    public override int Order => 1600;

    protected override void LateFrame()
    {
        t += Host.Time.UnscaledDelta;
        if (t < CheckSeconds) return;
        t = 0;
        inTheWay.Clear();
        if (rig.IsActiveAndEnabled) Look();
        foreach (var tree in hidden)
            if (!inTheWay.Contains(tree)) tree.IsVisible = true;
        hidden.Clear();
        foreach (var tree in inTheWay)
        {
            tree.IsVisible = false;
            hidden.Add(tree);
        }
    }

    void Look()
    {
        foreach (var place in places)
        {
            var at = Vector3.Lerp(rig.Transform.Position, truck.Position, place) with { Y = TrunkHeight };
            PhysicsWorld.Of(Host).FindInBall(at, Reach, found, Layers.Mask(Layers.Props));
            foreach (var collider in found)
                if (collider.Object.Get<MeshRenderer>() is { Mesh: { } mesh } tree && MathF.Min(mesh.Bounds.Size.X, mesh.Bounds.Size.Z) > Wide)
                    inTheWay.Add(tree);
        }
    }

    protected override void TurnedOff()
    {
        foreach (var tree in hidden) tree.IsVisible = true;
        hidden.Clear();
    }
}
