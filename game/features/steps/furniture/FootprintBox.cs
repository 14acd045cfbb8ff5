using System.Numerics;

namespace Streethaul.Features;

// PERF: most neighbours in a NeighborSnapshot only share a cell of its grid. Comparing these boxes first avoids comparing the edges of
// nearly all of them.

/// <summary>The rectangle around a feature on the ground; x is east, y is north.</summary>
readonly record struct FootprintBox(Vector2 Min, Vector2 Max)
{
    const float Margin = 0.5f; // metres by which the rectangle is enlarged on all sides
    const float RoadMargin = 8; // the same for a road, whose points lie on its centre line

    public static FootprintBox Of(Feature feature)
    {
        var points = feature is PolygonalSpawnPositionFeature spawn ? spawn.Footprint : feature.featureWorldPoints;
        return Around(points, feature is Road ? RoadMargin : Margin);
    }

    public static FootprintBox Around(Vector3[] points, float margin)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var point in points)
            (min, max) = (Vector2.Min(min, new(point.X, point.Z)), Vector2.Max(max, new(point.X, point.Z)));
        return new(min - new Vector2(margin), max + new Vector2(margin));
    }

    public bool Overlaps(in FootprintBox other) =>
        Min.X <= other.Max.X && other.Min.X <= Max.X && Min.Y <= other.Max.Y && other.Min.Y <= Max.Y;

    /// <summary>The squared distance between the two boxes; 0 if they touch or overlap.</summary>
    public float GapSquared(in FootprintBox other) =>
        Vector2.Max(Vector2.Max(other.Min - Max, Min - other.Max), Vector2.Zero).LengthSquared();

    public bool Contains(in FootprintBox other) =>
        other.Min.X >= Min.X && other.Max.X <= Max.X && other.Min.Y >= Min.Y && other.Max.Y <= Max.Y;

    public bool Contains(Vector3 point) => point.X >= Min.X && point.X <= Max.X && point.Z >= Min.Y && point.Z <= Max.Y;
}
