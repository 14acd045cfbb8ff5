namespace Streethaul.Driving;

/// <summary>Places an object where the mouse points while the left button is held.</summary>
public sealed class PlaceWaveObjectExample : SceneComponent
{
    const float Farthest = 500;

    public Transform wavePointTransfrom = null!;

    protected override void EachFrame()
    {
        if (!Host.Input.Mouse.IsDown() || Camera.Main is not { } camera)
            return;
        var ray = camera.ScreenRay(Host.Input.Mouse.Position);
        if (PhysicsWorld.Of(Host).Raycast(ray.Origin, ray.Direction, Farthest, out var hit))
            wavePointTransfrom.Position = hit.Point;
    }
}
