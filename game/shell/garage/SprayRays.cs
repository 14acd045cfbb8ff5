using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// A grid of rays from the camera through the washing area. Each ray is moved at random within its cell, so that no dirty stripes remain.
/// </summary>
sealed class SprayRays
{
    const int Rows = 40, Columns = 6;
    static readonly Vector2 defaultArea = new(100, 300);

    readonly Ray[] rays = new Ray[Rows * Columns];

    /// <summary>Returns the rays, in an array that the next call overwrites.</summary>
    public Ray[] Through(RectTransform? area, Camera camera)
    {
        var (corner, size) = PixelsOf(area, camera);
        var step = size / new Vector2(Columns, Rows);
        for (var i = 0; i < rays.Length; i++)
        {
            var cell = new Vector2(i % Columns + 0.5f, i / Columns + 0.5f);
            rays[i] = camera.ScreenRay(corner + cell * step + RandomOffset(step));
        }
        return rays;
    }

    static Vector2 RandomOffset(Vector2 cell) => new Vector2(Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f) * cell;

    static (Vector2 Corner, Vector2 Size) PixelsOf(RectTransform? area, Camera camera)
    {
        if (area is null)
            return ((camera.PictureSize - defaultArea) / 2, defaultArea);
        var toPixels = area.ToPixels;
        var corner = Vector2.Transform(area.Corner, toPixels);
        return (corner, Vector2.Transform(area.Corner + area.Size, toPixels) - corner);
    }
}
