using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Calculates a position for the main camera in each frame. Of all enabled rigs, the one that was enabled last is live: the camera moves
/// to it within <see cref="BlendTime"/>.
/// </summary>
public class CameraRig : SceneComponent
{
    public Transform? Follow;

    /// <summary>The offset from <see cref="Follow"/>, in that object's space.</summary>
    public Vector3 FollowOffset;

    /// <summary>
    /// The object at which the camera looks. Null looks along the +z of the followed object, rotated by <see cref="Turn"/>.
    /// </summary>
    public Transform? LookAt;
    public Vector3 LookAtOffset;
    public Quaternion Turn = Quaternion.Identity;

    /// <summary>An extra offset in the camera's own space. It doesn't change the direction of view.</summary>
    public Vector3 CameraOffset;

    /// <summary>Whether only the heading of the followed object is used, so that the picture doesn't roll and pitch with it.</summary>
    public bool KeepsLevel;

    /// <summary>Whether the rotation of the followed object is ignored.</summary>
    public bool KeepsHeading;

    // The delay with which the camera follows: the seconds in which it makes up two thirds of a change. 0 is none.
    public float PositionLag;
    public float HeadingLag;

    /// <summary>Degrees round the target (x) and up (y), for a camera that the player rotates.</summary>
    public Vector2 Orbit;
    public float FieldOfView = 50;

    /// <summary>How far the picture is shaken to each side, in metres.</summary>
    public float NoiseAmplitude;

    /// <summary>How often the picture is shaken in a second.</summary>
    public float NoiseFrequency = 1;

    /// <summary>The seconds in which the main camera moves to this rig when it becomes live. At 0 it jumps.</summary>
    public float BlendTime;

    Vector3 position;
    Quaternion heading;
    bool isPlaced;

    public override int Order => 1000;

    protected internal override void TurnedOn()
    {
        isPlaced = false;
        VisibleWorld.Of(Host).Rigs.Add(this);
    }

    protected internal override void TurnedOff() => VisibleWorld.Of(Host).Rigs.Remove(this);

    /// <summary>Places the rig at its target position when it is next updated, without delay.</summary>
    public void Jump() => isPlaced = false;

    /// <summary>Moves the rig along with its target after a sudden change of position, such as a shift of the world's origin.</summary>
    public void TargetWarped(Transform target, Vector3 offset)
    {
        if (target == Follow || target == LookAt)
            position += offset;
    }

    protected internal override void LateFrame()
    {
        if (Follow is null)
            return;
        var orbit = Quaternion.CreateFromYawPitchRoll(Rotations.Radians(Orbit.X), Rotations.Radians(Orbit.Y), 0);
        var wantedHeading = KeepsHeading ? Quaternion.Identity : KeepsLevel ? Rotations.Look(Follow.Forward.OnGround()) : Follow.Rotation;
        var wantedPlace = Follow.Position;
        var seconds = Host.Time.Delta;
        (position, heading) = isPlaced
            ? (
                Vector3.Lerp(position, wantedPlace, Share(PositionLag, seconds)),
                Quaternion.Slerp(heading, wantedHeading, Share(HeadingLag, seconds)))
            : (wantedPlace, wantedHeading);
        isPlaced = true;

        var eye = position + Vector3.Transform(FollowOffset, heading * orbit);
        // If the camera looked at the object itself, which runs ahead of the delayed position, the camera's heading wouldn't stay fixed.
        var rotation = LookAt is null
            ? heading * orbit * Turn
            : Rotations.Look((KeepsHeading && LookAt == Follow ? position + LookAtOffset : LookAt.ToWorld(LookAtOffset)) - eye);
        Transform.Place(eye + Vector3.Transform(CameraOffset + Noise(), rotation), rotation);
    }

    /// <summary>
    /// Returns an offset that swings up and down and to the sides. The two speeds differ, so that the movement doesn't look repetitive.
    /// </summary>
    Vector3 Noise()
    {
        if (NoiseAmplitude == 0)
            return Vector3.Zero;
        var angle = Host.Time.Now * NoiseFrequency * Math.Tau;
        return NoiseAmplitude * new Vector3((float)Math.Sin(angle), (float)Math.Sin(angle * 0.77 + 1.3), 0);
    }

    static float Share(float lag, float seconds) => lag <= 0 ? 1 : 1 - MathF.Exp(-seconds / lag);
}
