using System.Numerics;
using Clipper2Lib;

namespace Streethaul.Geometry.Skeleton;

/// <summary>
/// Moves the outline of a polygon inwards with the clipping library. Unlike <see cref="WavefrontInset"/> it works for any outline, but its
/// points have no links to those of the old outline.
/// </summary>
static class ClippedInset
{
    const double MitreLimit = 4;
    const int Decimals = 4;

    public static Inset Calculate(FlatPolygon polygon, float amount) => Inset.WithRings(polygon, RingsOf(polygon, amount), amount);

    /// <summary>The rings run in the same direction as the polygon. The polygon's area must have been calculated.</summary>
    public static List<Vector2[]> RingsOf(FlatPolygon polygon, float amount)
    {
        var rings = new PathsD();
        for (var component = 0; component < polygon.componentStart.Length; component++)
            rings.Add([.. polygon.verticesInComponent(component).Select(p => new PointD(p.X, p.Y))]);
        var inset = Clipper.InflatePaths(rings, -amount, JoinType.Miter, EndType.Polygon, MitreLimit, Decimals);
        var turned = Clipper.Area(inset) > 0 != polygon.signedArea > 0;
        var result = new List<Vector2[]>(inset.Count);
        foreach (var ring in inset)
        {
            var points = ring.Select(p => new Vector2((float)p.x, (float)p.y)).ToArray();
            if (turned)
                Array.Reverse(points);
            result.Add(points);
        }
        return result;
    }
}
