using System.Numerics;

namespace Streethaul.Shell;

/// <summary>A grid of rays from the camera through the washing area, each shaken a little so that no stripes stay.</summary>
sealed class SprayRays
{
    const int verticalRaycastNumber = 40, horizontalRaycastNumber = 6, PixelWiggle = 3;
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
            rays[i] = camera.ScreenRay(corner + cell * step + Wiggle());
        }
        return rays;
    }

    static Vector2 Wiggle() => new(Random.Shared.Next(-PixelWiggle, PixelWiggle), Random.Shared.Next(-PixelWiggle, PixelWiggle));

    static (Vector2 Corner, Vector2 Size) PixelsOf(RectTransform? area, Camera camera)
    {
        if (area is null) return ((camera.PictureSize - defaultArea) / 2, defaultArea);
        var toPixels = area.ToPixels;
        var corner = Vector2.Transform(area.Corner, toPixels);
        return (corner, Vector2.Transform(area.Corner + area.Size, toPixels) - corner);
    }
}
