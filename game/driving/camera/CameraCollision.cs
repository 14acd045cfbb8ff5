using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves a following camera closer to the truck when a building blocks its view.</summary>
public sealed class CameraCollision : SceneComponent
{
    const float Radius = 0.5f, ReturnSeconds = 0.8f;

    /// <summary>
    /// Metres by which the camera of a truck with a trailer is raised when it is closest to the truck. Lower down, the trailer's roof
    /// would fill the picture.
    /// </summary>
    const float MaxRise = 9;

    public CameraRig rig = null!;
    public Body truck = null!;

    /// <summary>Metres above the truck at which lies the point that the camera must be able to see.</summary>
    public float height = 5;

    /// <summary>
    /// Layers that block the view, mainly that of houses. The ground never does, and street lamps, trees, vehicles and people do so only
    /// for a moment.
    /// </summary>
    public int blockingLayers =
        Layers.Everything & ~Layers.Mask(Layers.Props, Layers.Vaduv, Layers.Ground, Layers.Traffic, Layers.People, Layers.Ragdolls);

    float share = 1;

    /// <summary>Runs after the rig has placed itself and before the main camera moves there.</summary>
    public override int Order => 1500;

    protected override void LateFrame()
    {
        if (!rig.IsActiveAndEnabled)
            return;
        var pivot = truck.Transform.Position + Vector3.UnitY * height;
        var offset = rig.Transform.Position - pivot;
        var length = offset.Length();
        var isBlocked = PhysicsWorld.Of(Host).CastBall(pivot, Radius, offset, length, out var hit, blockingLayers, truck);
        var freeShare = isBlocked ? hit.Distance / length : 1;
        share = freeShare < share ? freeShare : share + (freeShare - share) * (1 - MathF.Exp(-Host.Time.Delta / ReturnSeconds));
        if (share >= 0.999f)
            return;
        var rise = truck.Partners is [] ? 0 : MaxRise * (1 - share) * (1 - share);
        var position = pivot + offset * share + Vector3.UnitY * rise;
        var target = rig.LookAt?.ToWorld(rig.LookAtOffset) ?? pivot;
        rig.Transform.Place(position, Rotations.Look(target - position));
    }
}
