namespace Streethaul.Sim.Samples.Demos;

/// <summary>Moves the view while the mouse is at an edge of the picture. Shares of the picture, and metres a second.</summary>
public sealed class CameraMover : CameraRigMover
{
    /// <summary>So far outside the picture the mouse still counts.</summary>
    const float MaxGameViewOffset = 0.1f;

    public Camera mainCamera = null!;
    public float maxSpeed = 40, minSpeed = 5;

    /// <summary>How wide the edges are.</summary>
    public float maxViewportOffset = 0.05f;

    protected override void EachFrame()
    {
        base.EachFrame();
        Vector2 place = InputExtension.GetMousePosition();
        if (!Host.Input.Mouse.IsPresent || Host.Ui.Pointers.Catches(place))
            return; // buttons lie at the edges too
        Vector3 mouse = mainCamera.ScreenToViewport(new(place, 0));
        if (IsFarOutside(mouse.X) || IsFarOutside(mouse.Y))
            return;
        MoveAlong(Vector3.UnitX, mouse.X);
        MoveAlong(Vector3.UnitZ, mouse.Y);
    }

    static bool IsFarOutside(float place) => place is < -MaxGameViewOffset or > 1 + MaxGameViewOffset;

    void MoveAlong(Vector3 axis, float place)
    {
        float way = GetSpeed(place) * Host.Time.Delta;
        if (place < maxViewportOffset)
            ChangeOriginPos(axis * -way);
        if (place > 1 - maxViewportOffset)
            ChangeOriginPos(axis * way);
    }

    /// <summary>The fastest at the picture's very edge.</summary>
    public float GetSpeed(float place)
    {
        float distance = MathF.Abs(place);
        if (distance > 1 - maxViewportOffset)
            distance = 1 - distance;
        return float.Lerp(minSpeed, maxSpeed, Math.Clamp((maxViewportOffset - distance) / maxViewportOffset, 0, 1));
    }
}
