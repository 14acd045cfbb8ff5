using System.Collections;
using System.Numerics;

namespace Streethaul.Driving;

// Small movers for scenes: none of them knows anything of the game.

/// <summary>Shows and hides the object's child "Halo" without end.</summary>
public sealed class BlinkLight : SceneComponent
{
    /// <summary>Seconds.</summary>
    public float blinkDuration = 2;

    protected override void FirstFrame() => StartRoutine(Blink());

    IEnumerator Blink()
    {
        while (Object.Child("Halo") is { } halo)
        {
            halo.SetActive(!halo.IsActive);
            yield return new WaitSeconds(blinkDuration);
        }
    }
}

/// <summary>Pulls its body towards a point in place of the usual gravity.</summary>
public sealed class ArtificialGravity : SceneComponent
{
    public Vector3 centerOfEarth;

    /// <summary>M/s².</summary>
    public float forceOfGravity = 9.81f;
    Body? body;

    public Vector3 PullVector { get; private set; }

    protected override void Wake() => body = Get<Body>();

    protected override void FixedStep()
    {
        if (body is null) return;
        PullVector = (centerOfEarth - Transform.Position).Normalized();
        body.Velocity += (PullVector * forceOfGravity - PhysicsWorld.Of(Host).Gravity) * Host.Time.FixedDelta;
    }
}

/// <summary>Keeps its object's up direction away from the middle of a small planet.</summary>
public sealed class OrientToCenterOfEarth : SceneComponent
{
    public Transform? centerOfEarth;

    protected override void Wake() => centerOfEarth ??= Host.Find("Center of Earth (Ocean)")?.Transform;

    protected override void EachFrame()
    {
        if (centerOfEarth is null) return;
        var up = (Transform.Position - centerOfEarth.Position).Normalized();
        if (up != Vector3.Zero) Transform.Rotation = Rotations.Between(Transform.Up, up) * Transform.Rotation;
    }
}

/// <summary>Circles another object.</summary>
public sealed class RotateAround : SceneComponent
{
    const float DegreesPerSpeed = 0.3f;

    public Transform? target;
    public float startAfterSeconds = 1, speed = 3;
    public bool started;

    protected override void Wake() => started = false;
    protected override void FirstFrame() => Host.Tweens.Call(this, startAfterSeconds, () => started = true);

    protected override void LateFrame()
    {
        if (!started || target is null) return;
        var turn = Rotations.Yaw(Host.Time.Delta * DegreesPerSpeed * speed);
        Transform.Place(target.Position + Vector3.Transform(Transform.Position - target.Position, turn), turn * Transform.Rotation);
    }

    public void Toggle() => Enabled = !Enabled;
}

/// <summary>Turns its object as the pointer moves over the window.</summary>
public sealed class RotateObject : SceneComponent
{
    public float rotationSpeedX = 1, rotationSpeedY = 1;
    public bool clampRotation = true;

    /// <summary>Degrees.</summary>
    public float minXRotation = -45, maxXRotation = 45, minYRotation = -45, maxYRotation = 45;

    protected override void EachFrame()
    {
        var at = Host.Input.Mouse.Position / Vector2.Max(VisibleWorld.Of(Host).WindowSize, Vector2.One) * 360 - new Vector2(180);
        var (yaw, pitch) = (rotationSpeedY * at.X, rotationSpeedX * at.Y);
        if (clampRotation) (yaw, pitch) = (Math.Clamp(yaw, minYRotation, maxYRotation), Math.Clamp(pitch, minXRotation, maxXRotation));
        Transform.Rotation = Rotations.Euler(pitch, yaw, 0);
    }
}

/// <summary>Takes an object from place to place, round and round.</summary>
public sealed class MoveBetweenObjects : SceneComponent
{
    const float SecondsEach = 3;

    public Transform objectToMove = null!;
    public Transform[] objectTargets = [];
    int index;

    public void Move()
    {
        index = 0;
        if (objectTargets.Length > 0) MoveOn();
    }

    void MoveOn()
    {
        var (from, to) = (objectToMove.Position, objectTargets[index].Position);
        Host.Tweens.Start(this, SecondsEach, t => objectToMove.Position = Vector3.Lerp(from, to, t)).OnComplete(() =>
        {
            index = (index + 1) % objectTargets.Length;
            MoveOn();
        });
    }
}

/// <summary>Moves its object to a place beside its parent and back, without end.</summary>
public sealed class LocalPingPong : SceneComponent
{
    public Vector3 ToPosition;

    /// <summary>Seconds for one way.</summary>
    public float Time;

    protected override void TurnedOn()
    {
        var from = Transform.LocalPosition;
        Host.Tweens.Start(this, Time, t => Transform.LocalPosition = Vector3.Lerp(from, ToPosition, t)).SetThereAndBack().SetRepeat(-1);
    }

    protected override void TurnedOff() => Host.Tweens.CancelAll(this);
}

/// <summary>Lets two sliders shift an object from where it began.</summary>
public sealed class MoveTransformAround : SceneComponent
{
    const float ZFactor = 10;

    public Transform moveTransform = null!;

    /// <summary>Metres at a slider's end.</summary>
    public float unitsDisplaced = 200;
    Vector3 start, offset;

    protected override void Wake() => start = moveTransform.Position;

    public void MoveShipOnXAxis(float value) => Shift(offset with { X = unitsDisplaced * value });
    public void MoveShipOnZAxis(float value) => Shift(offset with { Z = unitsDisplaced * value * ZFactor });

    void Shift(Vector3 newOffset)
    {
        offset = newOffset;
        moveTransform.Position = start + offset;
    }
}
