namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Moves the camera while the mouse is at an edge of the picture. Distances are shares of the picture, speeds metres per second.
/// </summary>
public sealed class CameraMover : CameraRigMover
{
    /// <summary>The mouse still moves the camera if it is outside the picture by no more than this.</summary>
    const float MaxGameViewOffset = 0.1f;

    public Camera mainCamera = null!;
    public float maxSpeed = 40, minSpeed = 5;

    /// <summary>Width of the edges.</summary>
    public float maxViewportOffset = 0.05f;

    protected override void EachFrame()
    {
        base.EachFrame();
        var pointer = InputExtension.GetMousePosition();
        if (!Host.Input.Mouse.IsPresent || Host.Ui.Pointers.Catches(pointer))
            return; // the mouse is over a button, and buttons lie at the edges too
        var mouse = mainCamera.ScreenToViewport(new(pointer, 0));
        if (IsFarOutside(mouse.X) || IsFarOutside(mouse.Y))
            return;
        MoveAlong(Vector3.UnitX, mouse.X);
        MoveAlong(Vector3.UnitZ, mouse.Y);
    }

    static bool IsFarOutside(float position) => position is < -MaxGameViewOffset or > 1 + MaxGameViewOffset;

    void MoveAlong(Vector3 axis, float position)
    {
        var distance = GetSpeed(position) * Host.Time.Delta;
        if (position < maxViewportOffset)
            ChangeOriginPos(axis * -distance);
        if (position > 1 - maxViewportOffset)
            ChangeOriginPos(axis * distance);
    }

    /// <summary>The speed grows towards the edge of the picture.</summary>
    public float GetSpeed(float position)
    {
        var distance = MathF.Abs(position);
        if (distance > 1 - maxViewportOffset)
            distance = 1 - distance;
        return float.Lerp(minSpeed, maxSpeed, Math.Clamp((maxViewportOffset - distance) / maxViewportOffset, 0, 1));
    }
}
