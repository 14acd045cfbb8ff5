using System.Numerics;
using Clipper2Lib;

namespace Streethaul.Engine;

/// <summary>
/// Converts metres to whole centimetres. The mesh is cut in these, so that neighbouring pieces have exactly the same corners.
/// </summary>
static class Centimetres
{
    const float InMetre = 100;

    public static long Of(float metres) => (long)MathF.Round(metres * InMetre);

    public static Point64 Of(Vector2 position) => new(Of(position.X), Of(position.Y));

    public static Vector3 ToMetres(Point64 point, float height) => new(point.X / InMetre, height, point.Y / InMetre);

    /// <summary>Makes all outlines run in the same direction. Otherwise two that overlap would cancel each other out.</summary>
    public static Path64 Path(IEnumerable<Vector2> corners)
    {
        var path = new Path64(corners.Select(Of));
        if (!Clipper.IsPositive(path))
            path.Reverse();
        return path;
    }
}
