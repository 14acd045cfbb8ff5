namespace Streethaul.Sim;

public static class CameraExtension
{
    /// <summary>Whether a place lies within the picture, widened on each side by a part of its size. Places behind the camera may pass.</summary>
    public static bool InViewOfCamera(this Camera camera, Vector3 worldPosition, float additionalOffset = 0)
    {
        var place = camera.WorldToViewport(worldPosition);
        return place.X >= -additionalOffset && place.X <= 1 + additionalOffset && place.Y >= -additionalOffset && place.Y <= 1 + additionalOffset;
    }
}
