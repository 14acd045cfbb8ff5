using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Lets the player look around: turns a camera round the truck, or the driver's head.</summary>
public sealed class CameraLook : SceneComponent
{
    /// <summary>Seconds after which a driver looks ahead again, and how quickly he does.</summary>
    const float LooksAheadAfter = 2, ReturnSeconds = 0.3f;

    public CameraRig rig = null!;

    /// <summary>A head turns on its place; otherwise the whole camera goes round.</summary>
    public bool isHead;

    /// <summary>Degrees to each side, down and up.</summary>
    public float widest = 360, lowest = -5, highest = 70;

    /// <summary>Degrees by which a head at rest looks down, so that it has the instruments in view.</summary>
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
