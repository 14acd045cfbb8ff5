namespace Streethaul.Visual;

/// <summary>A street name that faces the camera and fades with distance.</summary>
public sealed class RoadNameText : SceneComponent
{
    /// <summary>Metres from the camera beyond which the name is hidden.</summary>
    public float disableDistance = 150;

    /// <summary>Metres from the camera up to which the name is fully visible.</summary>
    public float fullRevealDistance = 50;
    WorldText text = null!;

    protected override void Wake() => text = Get<WorldText>()!;

    protected override void LateFrame()
    {
        if (Camera.Main?.Transform is not { } camera)
            return;
        var distance = System.Numerics.Vector3.Distance(camera.Position, Transform.Position);
        text.IsVisible = distance <= disableDistance;
        if (!text.IsVisible)
            return;
        var hidden = (MathF.Max(distance, fullRevealDistance) - fullRevealDistance) / (disableDistance - fullRevealDistance);
        text.Color = text.Color.WithAlpha(1 - hidden);
        Transform.Rotation = Rotations.Look(camera.Forward, camera.Up);
    }
}
