/*
 * Eases a camera towards a point behind and above its target and keeps it facing the target.
 * Initialize must run first, because it takes the offsets and zoom limits from where the camera
 * stands in the scene. EachFrame then moves the camera and computes the next goal, while
 * OriginShiftMinimapCamera passes origin shifts in through originShiftOffset.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Hovers above and behind its target, with two zoom levels. The drive's map uses a camera straight above instead.</summary>
[Obsolete]
public sealed class MinimapCamera : SceneComponent
{
    public Transform? target;
    public float lerpSpeed = 1;
    public Vector3 originShiftOffset;
    public float backwardsOffset, heightOffset;
    float maxBackwardsOffset, minBackwardsOffset, maxHeightOffset, minHeightOffset;
    Vector3 targetPosition;

    public void Initialize()
    {
        if (target is null)
            return;
        backwardsOffset = Vector3.Distance(target.Position, Transform.Position.OnGround());
        heightOffset = Transform.Position.Y - target.Position.Y;
        Transform.Position = targetPosition = target.Position - target.Forward * backwardsOffset + new Vector3(0, heightOffset, 0);
        // The starting distance is the widest zoom and half of it the closest. From 40, ZoomIn
        // gives 20 and stays there, and ZoomOut returns to 40.
        maxBackwardsOffset = backwardsOffset;
        minBackwardsOffset = backwardsOffset / 2;
        maxHeightOffset = heightOffset;
        minHeightOffset = heightOffset / 2;
    }

    protected override void EachFrame()
    {
        if (target is null)
            return;
        // Moves towards the goal stored in the previous frame; the goal for the next one is
        // computed below.
        LerpToTarget();
        var behind = target.Forward * backwardsOffset;
        targetPosition = new Vector3(target.Position.X, heightOffset, target.Position.Z) - behind;
        Transform.LookAt(target.Position);
    }

    public void LerpToTarget()
    {
        var share = Math.Clamp(lerpSpeed * Host.Time.Delta, 0, 1);
        // Camera and goal are shifted by the same offset, so the distance between them is kept.
        // The offset is then cleared, or it would be subtracted again in the next frame.
        Transform.Position = Vector3.Lerp(Transform.Position, targetPosition, share) - originShiftOffset;
        targetPosition -= originShiftOffset;
        originShiftOffset = Vector3.Zero;
    }

    public void ZoomIn()
    {
        backwardsOffset = MathF.Max(backwardsOffset / 2, minBackwardsOffset);
        heightOffset = MathF.Max(heightOffset / 2, minHeightOffset);
    }

    public void ZoomOut()
    {
        backwardsOffset = MathF.Min(backwardsOffset * 2, maxBackwardsOffset);
        heightOffset = MathF.Min(heightOffset * 2, maxHeightOffset);
    }
}

/// <summary>Moves a <see cref="MinimapCamera"/> along when the scene's origin is shifted.</summary>
[Obsolete]
public sealed class OriginShiftMinimapCamera : SceneComponent
{
    MinimapCamera? _minimapCamera;

    protected override void Wake()
    {
        _minimapCamera = Get<MinimapCamera>();
        if (_minimapCamera is null)
            Log.Error($"'{Object.Name}' has no minimap camera to move with the origin.");
    }

    protected override void TurnedOn() => PlayerTileStream.onOriginShift += OriginShiftWarp;
    protected override void TurnedOff() => PlayerTileStream.onOriginShift -= OriginShiftWarp;

    public void OriginShiftWarp(Vector3 masterOffset)
    {
        if (_minimapCamera is null)
            return;
        _minimapCamera.originShiftOffset = masterOffset;
        // Applied at once rather than in the next EachFrame, so the camera moves together with the
        // shifted scene.
        _minimapCamera.LerpToTarget();
    }
}
