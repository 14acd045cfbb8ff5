/*
 * Starts circling the target after a delay, at a constant angular speed: a speed of 3 gives 0.9
 * degrees a second, or 400 seconds for a round.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Circles another object.</summary>
public sealed class RotateAround : SceneComponent
{
    const float DegreesPerSpeed = 0.3f; // a second, at a speed of 1

    public Transform? target;
    public float startAfterSeconds = 1, speed = 3;
    public bool started;

    protected override void Wake() => started = false;
    protected override void FirstFrame() => Host.Tweens.Call(this, startAfterSeconds, () => started = true);

    protected override void LateFrame()
    {
        if (!started || target is null)
            return;
        var turn = Rotations.Yaw(Host.Time.Delta * DegreesPerSpeed * speed);
        // Only the offset from the target is turned, about the vertical, so distance and height
        // stay the same.
        Transform.Place(target.Position + Vector3.Transform(Transform.Position - target.Position, turn), turn * Transform.Rotation);
    }

    public void Toggle() => Enabled = !Enabled;
}
