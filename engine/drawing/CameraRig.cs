using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// A camera position that is worked out each frame. Of the enabled rigs the one switched on last is live: the main
/// camera blends over to it, or jumps when the rig says so.
/// </summary>
public class CameraRig : SceneComponent
{
    public Transform? Follow;

    /// <summary>From <see cref="Follow"/>, in its space.</summary>
    public Vector3 FollowOffset;

    /// <summary>Null looks along the followed object's +z, turned by <see cref="Turn"/>.</summary>
    public Transform? LookAt;
    public Vector3 LookAtOffset;
    public Quaternion Turn = Quaternion.Identity;

    /// <summary>Extra offset in the camera's own space, after looking.</summary>
    public Vector3 CameraOffset;

    /// <summary>True takes only the heading of the followed object, so the picture doesn't roll and pitch with it.</summary>
    public bool KeepsLevel;

    /// <summary>True doesn't turn with the followed object at all.</summary>
    public bool KeepsHeading;

    /// <summary>Seconds in which two thirds of a change of place or heading are caught up; 0 is rigid.</summary>
    public float PositionLag, HeadingLag;

    /// <summary>Degrees round the target (x) and up (y), for cameras that the player turns.</summary>
    public Vector2 Orbit;
    public float FieldOfView = 50;

    /// <summary>Shakes the picture: metres to each side, and how often a second.</summary>
    public float NoiseAmplitude, NoiseFrequency = 1;

    /// <summary>Seconds the main camera takes to arrive here; 0 jumps.</summary>
    public float BlendTime;

    Vector3 place;
    Quaternion heading;
    bool isPlaced;

    public override int Order => 1000;

    protected internal override void TurnedOn()
    {
        isPlaced = false;
        VisibleWorld.Of(Host).Rigs.Add(this);
    }

    protected internal override void TurnedOff() => VisibleWorld.Of(Host).Rigs.Remove(this);

    /// <summary>The next frame starts from the wanted place instead of catching up with it.</summary>
    public void Jump() => isPlaced = false;

    /// <summary>The target was moved by this much without having travelled: the rig moves along.</summary>
    public void TargetWarped(Transform target, Vector3 offset)
    {
        if (target == Follow || target == LookAt)
            place += offset;
    }

    protected internal override void LateFrame()
    {
        if (Follow is null)
            return;
        var turn = Quaternion.CreateFromYawPitchRoll(Rotations.Radians(Orbit.X), Rotations.Radians(Orbit.Y), 0);
        var wantedHeading = KeepsHeading ? Quaternion.Identity : KeepsLevel ? Rotations.Look(Follow.Forward.OnGround()) : Follow.Rotation;
        var wantedPlace = Follow.Position;
        var seconds = Host.Time.Delta;
        (place, heading) = isPlaced
            ? (
                Vector3.Lerp(place, wantedPlace, Share(PositionLag, seconds)),
                Quaternion.Slerp(heading, wantedHeading, Share(HeadingLag, seconds)))
            : (wantedPlace, wantedHeading);
        isPlaced = true;

        var eye = place + Vector3.Transform(FollowOffset, heading * turn);
        // A fixed heading stays fixed only if it looks at the place that lags behind too.
        var rotation = LookAt is null
            ? heading * turn * Turn
            : Rotations.Look((KeepsHeading && LookAt == Follow ? place + LookAtOffset : LookAt.ToWorld(LookAtOffset)) - eye);
        Transform.Place(eye + Vector3.Transform(CameraOffset + Noise(), rotation), rotation);
    }

    /// <summary>Up and to the side; the two never repeat together.</summary>
    Vector3 Noise()
    {
        if (NoiseAmplitude == 0)
            return Vector3.Zero;
        double turn = Host.Time.Now * NoiseFrequency * Math.Tau;
        return NoiseAmplitude * new Vector3((float)Math.Sin(turn), (float)Math.Sin(turn * 0.77 + 1.3), 0);
    }

    static float Share(float lag, float seconds) => lag <= 0 ? 1 : 1 - MathF.Exp(-seconds / lag);
}
