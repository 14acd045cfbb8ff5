/*
 * Eases towards one transform and then turns to face another, in that order because the view
 * direction starts at the new position.
 */
using System.Numerics;

namespace Brokkal;

/// <summary>Follows one object and looks at another, on the surface of a small planet.</summary>
public sealed class FollowTransformAndOrientation : SceneComponent
{
    public Transform f_position_transform = null!, f_lookat_transform = null!, centerOfEarth = null!;
    public float orientSpeed = 2;

    protected override void LateFrame()
    {
        // The clamp prevents overshooting in long frames: at speed 2, any frame over 0.5 s lands
        // exactly on the target.
        Transform.Position = Vector3.Lerp(
            Transform.Position,
            f_position_transform.Position,
            Math.Clamp(Host.Time.Delta * orientSpeed, 0, 1));
        var up = (f_lookat_transform.Position - centerOfEarth.Position).Normalized();
        Transform.Rotation = Rotations.Look(f_lookat_transform.Position - Transform.Position, up == Vector3.Zero ? Vector3.UnitY : up);
    }
}
