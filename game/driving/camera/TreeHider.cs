using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Hides trees that stand between a following camera and the truck, and street lamps whose arm reaches in between. Signs are too thin
/// to block the view.
/// </summary>
public sealed class TreeHider : SceneComponent
{
    const float CheckSeconds = 0.1f;

    /// <summary>Metres around the line of sight in which objects are examined, and the width from which an object is a tree.</summary>
    const float SearchRadius = 3.2f, TreeWidth = 1.8f;

    /// <summary>Height in metres at which trees are searched for. Lower parts are never hidden.</summary>
    const float TrunkHeight = 1.2f;

    /// <summary>Height in metres from which a thin object is a street lamp, and how close its arm may come to the line of sight.</summary>
    const float LampHeight = 5, ArmMargin = 0.6f;

    /// <summary>Metres between a vehicle and a trunk up to which the vehicle seems to touch it.</summary>
    const float TouchDistance = 0.25f;

    /// <summary>Where objects are searched for, as shares of the distance from the camera to the truck.</summary>
    static readonly float[] searchShares = [0, 0.125f, 0.25f, 0.375f, 0.5f];

    public CameraRig rig = null!;
    public Transform truck = null!;

    readonly List<Collider> found = [], touching = [];
    readonly HashSet<MeshRenderer> hidden = [], blocking = [];
    float sinceCheck;

    /// <summary>Runs after the camera has been placed.</summary>
    public override int Order => 1600;

    protected override void LateFrame()
    {
        sinceCheck += Host.Time.UnscaledDelta;
        if (sinceCheck < CheckSeconds)
            return;
        sinceCheck = 0;
        blocking.Clear();
        if (rig.IsActiveAndEnabled)
            FindBlocking();
        foreach (var tree in hidden)
            if (!blocking.Contains(tree))
                tree.IsVisible = true;
        hidden.Clear();
        foreach (var tree in blocking)
        {
            tree.IsVisible = false;
            hidden.Add(tree);
        }
    }

    void FindBlocking()
    {
        foreach (var share in searchShares)
        {
            var center = Vector3.Lerp(rig.Transform.Position, truck.Position, share) with { Y = TrunkHeight };
            PhysicsWorld.Of(Host).FindInBall(center, SearchRadius, found, Layers.Mask(Layers.Props));
            foreach (var collider in found)
                if (collider.Object.Get<MeshRenderer>() is { Mesh.Bounds: var bounds } renderer
                    && !blocking.Contains(renderer)
                    && (IsTree(bounds) || IsInSight(bounds, collider.Transform))
                    && !IsTouched(collider.Object))
                    HideAboveGround(collider.Object);
        }
    }

    static bool IsTree(Bounds bounds) => MathF.Min(bounds.Size.X, bounds.Size.Z) > TreeWidth;

    bool IsInSight(Bounds lamp, Transform lampTransform)
    {
        if (lamp.Max.Y < LampHeight)
            return false;
        var reach = new Bounds(lamp.Center, lamp.Size + new Vector3(2 * ArmMargin));
        var eye = lampTransform.ToLocal(rig.Transform.Position);
        var target = lampTransform.ToLocal(truck.Position + 2 * Vector3.UnitY);
        var steps = (int)(Vector3.Distance(eye, target) / ArmMargin) + 1;
        for (var i = 0; i < steps; i++)
            if (reach.Contains(Vector3.Lerp(eye, target, i / (float)steps)))
                return true;
        return false;
    }

    /// <summary>Trees can share an object with other props. It has a collider for each of them.</summary>
    bool IsTouched(SceneObject props)
    {
        foreach (var prop in props.GetInChildren<BoxCollider>())
            if (prop.Object == props && IsTouched(prop))
                return true;
        return false;
    }

    bool IsTouched(BoxCollider prop)
    {
        var center = prop.Transform.ToWorld(prop.Center) with { Y = TrunkHeight };
        var radius = prop.Size.X / 2 + TouchDistance;
        PhysicsWorld.Of(Host).FindInBall(center, radius, touching, Layers.Mask(Layers.Vaduv, Layers.Trailer));
        return touching.Count > 0;
    }

    /// <summary>The light that a lamp casts on the ground stays visible.</summary>
    void HideAboveGround(SceneObject o)
    {
        foreach (var part in o.GetInChildren<MeshRenderer>())
            if (part.Mesh is { } mesh && mesh.Bounds.Max.Y > TrunkHeight)
                blocking.Add(part);
    }

    protected override void TurnedOff()
    {
        foreach (var tree in hidden)
            tree.IsVisible = true;
        hidden.Clear();
    }
}
