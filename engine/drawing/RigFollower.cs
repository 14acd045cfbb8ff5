using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Moves the main camera, on whose object it is, to the live <see cref="CameraRig"/>. It can also shake the camera.</summary>
public class RigFollower : SceneComponent
{
    CameraRig? live;
    Vector3 startPosition;
    Quaternion startRotation;
    float blended, shakeLeft, shakeSeconds, shakeStrength;

    public override int Order => 2000;

    public CameraRig? Live => live;

    /// <summary>Shakes the camera, at first by this many metres and then less and less.</summary>
    public void Shake(float strength, float seconds)
    {
        shakeStrength = strength;
        shakeSeconds = seconds;
        shakeLeft = seconds;
    }

    protected internal override void LateFrame()
    {
        var rig = VisibleWorld.Of(Host).LiveRig;
        if (rig != live)
        {
            startPosition = Transform.Position;
            startRotation = Transform.Rotation;
            blended = live is null ? float.MaxValue : 0;
            live = rig;
        }
        if (live is null)
            return;

        blended += Host.Time.Delta;
        var share = SmoothStep.Of(live.BlendTime <= 0 ? 1 : Math.Clamp(blended / live.BlendTime, 0, 1));
        var position = Vector3.Lerp(startPosition, live.Transform.Position, share);
        Transform.Place(position + ShakeOffset(), Quaternion.Slerp(startRotation, live.Transform.Rotation, share));
        if (Get<Camera>() is { } camera)
            camera.FieldOfView = live.FieldOfView;
    }

    Vector3 ShakeOffset()
    {
        if (shakeLeft <= 0)
            return default;
        shakeLeft -= Host.Time.Delta;
        var strength = shakeStrength * Math.Max(0, shakeLeft / shakeSeconds);
        var t = shakeLeft * 40;
        return Vector3.Transform(new Vector3(MathF.Sin(t), MathF.Sin(t * 1.37f + 2), 0) * strength, Transform.Rotation);
    }
}
