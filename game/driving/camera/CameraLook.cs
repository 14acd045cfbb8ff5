using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Lets the player look around, by moving a camera round the truck or by turning the driver's head.</summary>
public sealed class CameraLook : SceneComponent
{
    const float LooksAheadAfter = 2; // seconds without input after which a view looks ahead again
    const float ReturnSeconds = 0.3f; // how long it takes to turn back

    public CameraRig rig = null!;

    /// <summary>True if the camera turns in its place, like a head; otherwise it circles the truck.</summary>
    public bool isHead;

    /// <summary>Whether the view turns back to the road by itself.</summary>
    public bool looksAheadAgain;

    /// <summary>Degrees by which the camera can turn to each side; 360 if it can go all the way round.</summary>
    public float maxTurn = 360;

    public float lowest = -5, highest = 70; // degrees above the horizon to which the camera can look

    /// <summary>Degrees by which the driver's head is tilted down at rest, so that the instruments are in view.</summary>
    public float restingTilt;

    float idleSeconds;
    Vector2 angles;

    protected override void TurnedOn()
    {
        angles = isHead ? default : rig.Orbit;
        Apply();
    }

    protected override void EachFrame()
    {
        if (!rig.IsActiveAndEnabled)
            return;
        var movement = DriveControls.Of(Host).Look(Host.Time.UnscaledDelta);
        idleSeconds = movement == Vector2.Zero ? idleSeconds + Host.Time.Delta : 0;
        if (looksAheadAgain && idleSeconds > LooksAheadAfter)
            angles *= MathF.Exp(-Host.Time.Delta / ReturnSeconds);
        else if (movement == Vector2.Zero)
            return;
        angles.X = maxTurn >= 360 ? MathF.IEEERemainder(angles.X + movement.X, 360) : Math.Clamp(angles.X + movement.X, -maxTurn, maxTurn);
        angles.Y = Math.Clamp(angles.Y + (isHead ? movement.Y : -movement.Y), lowest, highest);
        Apply();
    }

    void Apply()
    {
        if (isHead)
            rig.Turn = Rotations.Euler(restingTilt - angles.Y, angles.X, 0);
        else
            rig.Orbit = angles;
    }
}
