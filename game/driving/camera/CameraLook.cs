using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Lets the player look around, by moving a camera round the truck or by turning the driver's head.</summary>
public sealed class CameraLook : SceneComponent
{
    /// <summary>Seconds without input after which the driver looks ahead again, and how long turning back takes.</summary>
    const float LooksAheadAfter = 2, ReturnSeconds = 0.3f;

    public CameraRig rig = null!;

    /// <summary>True if the camera turns in its place, like a head; otherwise it circles the truck.</summary>
    public bool isHead;

    /// <summary>Largest angles in degrees: to each side, down and up.</summary>
    public float widest = 360, lowest = -5, highest = 70;

    /// <summary>Degrees by which the driver's head is tilted down at rest, so that the instruments are in view.</summary>
    public float lean;

    float idle;
    Vector2 turned;

    protected override void TurnedOn()
    {
        turned = isHead ? default : rig.Orbit;
        Apply();
    }

    protected override void EachFrame()
    {
        if (!rig.IsActiveAndEnabled)
            return;
        var look = DriveControls.Of(Host).Look(Host.Time.UnscaledDelta);
        idle = look == Vector2.Zero ? idle + Host.Time.Delta : 0;
        if (isHead && idle > LooksAheadAfter)
            turned *= MathF.Exp(-Host.Time.Delta / ReturnSeconds);
        else if (look == Vector2.Zero)
            return;
        turned.X = widest >= 360 ? MathF.IEEERemainder(turned.X + look.X, 360) : Math.Clamp(turned.X + look.X, -widest, widest);
        turned.Y = Math.Clamp(turned.Y + (isHead ? look.Y : -look.Y), lowest, highest);
        Apply();
    }

    void Apply()
    {
        if (isHead)
            rig.Turn = Rotations.Euler(lean - turned.Y, turned.X, 0);
        else
            rig.Orbit = turned;
    }
}
