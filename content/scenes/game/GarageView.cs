namespace Streethaul.Content;

/// <summary>
/// Swings the camera slowly round the truck, which stands in the middle of the space that the garage's pages leave free.
/// During the power wash the player turns the camera.
/// </summary>
public sealed class GarageView : SceneComponent
{
    const float SwingDegrees = 6, SwingSeconds = 26, WashDistance = -8, EaseSeconds = 0.4f, KeyDegreesPerSecond = 70;

    /// <summary>Width of the garage's pages at the left of the window, in canvas units.</summary>
    const float PageWidth = 448;

    /// <summary>
    /// Canvas height above which the view widens, in canvas units. Otherwise the truck wouldn't fit into a tall, narrow window.
    /// </summary>
    const float MaxCanvasHeight = 820;

    public CameraRig Rig = null!;

    Vector2 restingOrbit;
    float time, restingDistance, restingField;

    protected override void FirstFrame()
    {
        restingOrbit = Rig.Orbit;
        restingDistance = Rig.FollowOffset.Z;
        restingField = Rig.FieldOfView;
    }

    protected override void EachFrame()
    {
        var seconds = Host.Time.UnscaledDelta;
        var isWashing = GarageStateManager.instance is { currentState: GarageState.PowerWash };
        var distance = isWashing ? WashDistance : restingDistance;
        var share = 1 - MathF.Exp(-seconds / EaseSeconds);
        var taller = MathF.Max(1, Host.Ui.CanvasSize.Y / MaxCanvasHeight);
        Rig.FieldOfView = 2 * Rotations.Degrees(MathF.Atan(MathF.Tan(Rotations.Radians(restingField / 2)) * taller));
        Rig.FollowOffset.Z = float.Lerp(Rig.FollowOffset.Z, distance, share);
        Rig.CameraOffset.X = float.Lerp(Rig.CameraOffset.X, isWashing ? 0 : -SideStep(), share);
        if (isWashing)
            LookAround(seconds);
        else
            Swing(seconds);
    }

    /// <summary>Metres by which the camera is moved to the left, so that the truck appears to the right of the pages.</summary>
    float SideStep()
    {
        var canvas = Host.Ui.CanvasSize;
        var halfHeight = -Rig.FollowOffset.Z * MathF.Tan(Rotations.Radians(Rig.FieldOfView / 2));
        return halfHeight * PageWidth / canvas.Y;
    }

    void LookAround(float seconds)
    {
        var look = DriveControls.Of(Host).Look(seconds);
        // The left button sprays, and aims at the same time.
        if (Host.Input.Mouse.IsDown(PointerButton.Left))
            look += Host.Input.Mouse.Movement * DriveControls.DegreesPerPixel;
        look += new Vector2(KeyAxis(Key.Right, Key.Left), KeyAxis(Key.Up, Key.Down)) * KeyDegreesPerSecond * seconds;
        Rig.Orbit = new(MathF.IEEERemainder(Rig.Orbit.X + look.X, 360), Math.Clamp(Rig.Orbit.Y - look.Y, -4, 50));
    }

    float KeyAxis(Key more, Key less) => (Host.Input.IsDown(more) ? 1 : 0) - (Host.Input.IsDown(less) ? 1 : 0);

    void Swing(float seconds)
    {
        time += seconds;
        var wanted = restingOrbit + new Vector2(MathF.Sin(time * MathF.Tau / SwingSeconds) * SwingDegrees, 0);
        var turn = new Vector2(MathF.IEEERemainder(wanted.X - Rig.Orbit.X, 360), wanted.Y - Rig.Orbit.Y);
        Rig.Orbit += turn * (1 - MathF.Exp(-seconds / EaseSeconds));
    }
}
