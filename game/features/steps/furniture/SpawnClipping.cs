using System.Numerics;

namespace Streethaul.Features;

/// <summary>Does an object stand on a road, in a building, in the water or on another object?</summary>
static class SpawnClipping
{
    const float SameCenterSquared = 0.1f;

    /// <summary>Roads are wider than their points tell.</summary>
    const float RoadReach = 8, Margin = 0.5f;

    public static bool Clips(Feature neighbor, PolygonalSpawnPositionFeature spawn)
    {
        if (neighbor.featureCenter.IsCloseToSqrMagnitude(spawn.featureCenter, SameCenterSquared)) return true;
        var edges = spawn.GetFeatureEdges();
        if (neighbor is Road road) return road.EdgesIntersectRoad(edges) || road.FootprintContainsAnyPoint(spawn.polygon.pointArray);
        return neighbor.GetFeatureEdges() is { } others && PolygonExtensions.DoEdgeArraysIntersect(edges, others)
            || neighbor.GetFeatureType is FeatureType.GenericPolygon or FeatureType.MultiPolygon
            && PolygonExtensions.PointsContainPoints(neighbor.featureWorldPoints, spawn.polygon.pointArray);
    }

    // PERF: most neighbours only share a cell of the grid; comparing these boxes first spares the edges of nearly all.
    public static (Vector2 Min, Vector2 Max) Box(Feature feature)
    {
        var points = feature is PolygonalSpawnPositionFeature spawn ? spawn.polygon.pointArray : feature.featureWorldPoints;
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var point in points) (min, max) = (Vector2.Min(min, new(point.X, point.Z)), Vector2.Max(max, new(point.X, point.Z)));
        var reach = new Vector2(feature is Road ? RoadReach : Margin);
        return (min - reach, max + reach);
    }

    public static bool Overlap(in (Vector2 Min, Vector2 Max) a, in (Vector2 Min, Vector2 Max) b) =>
        a.Min.X <= b.Max.X && b.Min.X <= a.Max.X && a.Min.Y <= b.Max.Y && b.Min.Y <= a.Max.Y;
}
