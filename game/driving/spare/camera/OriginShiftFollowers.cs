using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves its body along when the scene's origin is shifted, without a jolt.</summary>
public sealed class OriginShiftRigidBody : SceneComponent
{
    Body? _rb;

    protected override void Wake() => _rb = Get<Body>();
    protected override void FirstFrame() => PlayerTileStream.onOriginShift += OriginShiftRigidbody;
    protected override void TurnedOff() => PlayerTileStream.onOriginShift -= OriginShiftRigidbody;

    public void OriginShiftRigidbody(Vector3 offset)
    {
        if (_rb is not { } body)
            return;
        body.IsKinematic = true;
        Transform.Position -= offset;
        PhysicsWorld.Of(Host).Sync();
        body.IsKinematic = false;
    }
}

/// <summary>Tells its camera rig that the target jumped because the scene's origin was shifted, so that the camera jumps along.</summary>
public sealed class OriginShiftRigCamera : SceneComponent
{
    public Transform? followTarget;
    CameraRig? _camera;

    protected override void Wake()
    {
        _camera = Get<CameraRig>();
        if (_camera is null)
            Log.Error($"'{Object.Name}' has no camera rig to move with the origin.");
    }

    protected override void TurnedOn() => PlayerTileStream.onOriginShift += OriginShiftWarp;
    protected override void TurnedOff() => PlayerTileStream.onOriginShift -= OriginShiftWarp;

    /// <summary>The origin has moved by the offset, so all positions have changed by its opposite.</summary>
    public void OriginShiftWarp(Vector3 masterOffset)
    {
        if (followTarget is not null)
            _camera?.TargetWarped(followTarget, -masterOffset);
    }
}
