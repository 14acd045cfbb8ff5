using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Draws a camera's picture from another position than the camera's own, for example for a far backdrop.</summary>
public sealed class OffsetedCamera : SceneComponent
{
    public Camera? camera;
    public Vector3 fakePosition;

    /// <summary>Factor for the near and far limit of the view, and for the width of an orthographic one.</summary>
    public float worldScale = 1;

    protected override void TurnedOn() => camera ??= Get<Camera>();
    protected override void LateFrame() => camera?.DrawsFrom = (fakePosition, worldScale);
    protected override void TurnedOff() => camera?.DrawsFrom = null;
}
