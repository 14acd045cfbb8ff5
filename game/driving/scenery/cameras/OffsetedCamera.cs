using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Lets a camera draw from another place than the one it has for everything else, as for a far backdrop.</summary>
public sealed class OffsetedCamera : SceneComponent
{
    public Camera? camera;
    public Vector3 fakePosition;

    /// <summary>The world is seen as by an eye this many times as large.</summary>
    public float worldScale = 1;

    protected override void TurnedOn() => camera ??= Get<Camera>();
    protected override void LateFrame() => camera?.DrawsFrom = (fakePosition, worldScale);
    protected override void TurnedOff() => camera?.DrawsFrom = null;
}
