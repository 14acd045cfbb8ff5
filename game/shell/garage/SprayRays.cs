using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// A grid of rays from the camera through the washing area, each shaken within its part of the area so that no stripes stay.
/// </summary>
sealed class SprayRays
{
    const int verticalRaycastNumber = 40, horizontalRaycastNumber = 6;
    static readonly Vector2 defaultArea = new(100, 300);

    readonly Ray[] rays = new Ray[verticalRaycastNumber * horizontalRaycastNumber];

    /// <summary>The array is used again by the next call.</summary>
    public Ray[] Through(RectTransform? area, Camera camera)
    {
        var (corner, size) = PixelsOf(area, camera);
        var step = size / new Vector2(horizontalRaycastNumber, verticalRaycastNumber);
        for (var i = 0; i < rays.Length; i++)
        {
            var cell = new Vector2(i % horizontalRaycastNumber + 0.5f, i / horizontalRaycastNumber + 0.5f);
            rays[i] = camera.ScreenRay(corner + cell * step + Wiggle(step));
        }
        return rays;
    }

    static Vector2 Wiggle(Vector2 cell) => new Vector2(Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f) * cell;

    static (Vector2 Corner, Vector2 Size) PixelsOf(RectTransform? area, Camera camera)
    {
        if (area is null)
            return ((camera.PictureSize - defaultArea) / 2, defaultArea);
        var toPixels = area.ToPixels;
        var corner = Vector2.Transform(area.Corner, toPixels);
        return (corner, Vector2.Transform(area.Corner + area.Size, toPixels) - corner);
    }
}
