namespace Streethaul.Content;

/// <summary>
/// Moves slowly round the truck, which stands in the middle of what the garage's pages leave free. While it is washed the
/// player turns the view himself.
/// </summary>
public sealed class GarageView : SceneComponent
{
    const float SwingDegrees = 6, SwingSeconds = 26, WashDistance = -8, Nearer = 0.4f, KeyDegreesPerSecond = 70;

    /// <summary>Canvas units at the window's left that the pages take.</summary>
    const float PageWidth = 448;

    /// <summary>Canvas units: in a taller window the view widens, or the truck would grow out of its sides.</summary>
    const float TallestCanvas = 820;

    public CameraRig Rig = null!;

    Vector2 home;
    float time, restingDistance, restingField;

    protected override void FirstFrame()
    {
        home = Rig.Orbit;
        restingDistance = Rig.FollowOffset.Z;
        restingField = Rig.FieldOfView;
    }

    protected override void EachFrame()
    {
        var seconds = Host.Time.UnscaledDelta;
        var isWashing = GarageStateManager.instance is { currentState: GarageState.PowerWash };
        var distance = isWashing ? WashDistance : restingDistance;
        var share = 1 - MathF.Exp(-seconds / Nearer);
        var taller = MathF.Max(1, Host.Ui.CanvasSize.Y / TallestCanvas);
        Rig.FieldOfView = 2 * Rotations.Degrees(MathF.Atan(MathF.Tan(Rotations.Radians(restingField / 2)) * taller));
        Rig.FollowOffset.Z = float.Lerp(Rig.FollowOffset.Z, distance, share);
        Rig.CameraOffset.X = float.Lerp(Rig.CameraOffset.X, isWashing ? 0 : -SideStep(), share);
        if (isWashing)
            LookAround(seconds);
        else
            Swing(seconds);
    }

    /// <summary>How far the camera stands to the left, so that the truck appears on the right.</summary>
    float SideStep()
    {
        var canvas = Host.Ui.CanvasSize;
        var halfHeight = -Rig.FollowOffset.Z * MathF.Tan(Rotations.Radians(Rig.FieldOfView / 2));
        return halfHeight * PageWidth / canvas.Y;
    }

    void LookAround(float seconds)
    {
        var look = DriveControls.Of(Host).Look(seconds);
        // The button that sprays also aims.
        if (Host.Input.Mouse.IsDown(PointerButton.Left))
            look += Host.Input.Mouse.Movement * DriveControls.DegreesPerPixel;
        look += new Vector2(Turned(Key.Right, Key.Left), Turned(Key.Up, Key.Down)) * KeyDegreesPerSecond * seconds;
        Rig.Orbit = new(MathF.IEEERemainder(Rig.Orbit.X + look.X, 360), Math.Clamp(Rig.Orbit.Y - look.Y, -4, 50));
    }

    float Turned(Key more, Key less) => (Host.Input.IsDown(more) ? 1 : 0) - (Host.Input.IsDown(less) ? 1 : 0);

    void Swing(float seconds)
    {
        time += seconds;
        var wanted = home + new Vector2(MathF.Sin(time * MathF.Tau / SwingSeconds) * SwingDegrees, 0);
        var turn = new Vector2(MathF.IEEERemainder(wanted.X - Rig.Orbit.X, 360), wanted.Y - Rig.Orbit.Y);
        Rig.Orbit += turn * (1 - MathF.Exp(-seconds / Nearer));
    }
}
