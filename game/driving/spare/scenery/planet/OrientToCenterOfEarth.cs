/*
 * Turns the object each frame so that its up axis points away from a centre, which is looked up on
 * waking unless already set.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Keeps its object upright on the surface of a small planet.</summary>
public sealed class OrientToCenterOfEarth : SceneComponent
{
    public Transform? centerOfEarth;

    protected override void Wake() => centerOfEarth ??= Host.Find("Center of Earth (Ocean)")?.Transform;

    protected override void EachFrame()
    {
        if (centerOfEarth is null)
            return;
        var up = (Transform.Position - centerOfEarth.Position).Normalized();
        // A zero vector gives no direction, so the rotation stays as it is.
        if (up != Vector3.Zero)
            Transform.Rotation = Rotations.Between(Transform.Up, up) * Transform.Rotation;
    }
}
