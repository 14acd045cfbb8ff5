using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Replaces buildings of the map by rows of ready-made buildings.</summary>
public static class PremadeBuildingFitting
{
    public readonly record struct Footprint(SpawnClass spawnClass, float width, float depth, Vector3 offset);

    /// <summary>The first two corners are those of the façade.</summary>
    public readonly record struct FittedFootprint(
        Footprint footprint,
        Vector3[] corners,
        Vector3 position,
        Quaternion rotation,
        long fittedBuildingID);

    /// <summary>The ready-made buildings for a range of heights. The one that covers the most ground comes first.</summary>
    public sealed record Band(float minHeight, float maxHeight, Footprint[] footprints);

    public sealed record Settings(float edgeBuffer, float edgeStep, float minimumCoverage, Band[] bands)
    {
        const float ShortestStep = 0.1f;

        public static Settings? From(PremadeBuildingConfiguration? configuration) => configuration is null ? null
            : new(configuration.edgeBuffer, MathF.Max(configuration.edgeStep, ShortestStep), configuration.minimumCoverage,
                [.. configuration.SetBands.Select(band => new Band(band.minHeight, band.maxHeight, Sorted(band.footprints)))]);

        static Footprint[] Sorted(List<PremadeBuildingFootprint> footprints) =>
            [.. footprints.Where(f => f is { width: > 0, depth: > 0 }).OrderByDescending(f => f.Area)
                .Select(f => new Footprint(f.spawnClass, f.width, f.depth, f.offset))];

        public Band? GetBand(float buildingHeight) =>
            Array.Find(bands, band => buildingHeight >= band.minHeight && buildingHeight < band.maxHeight);
    }

    /// <summary>
    /// Finds the ready-made buildings that fit, and adds them to the results. If they cover too little of the ground, adds none and returns
    /// false.
    /// </summary>
    public static bool TryReplace(
        Edge[] buildingEdges,
        float buildingArea,
        Band band,
        Settings settings,
        List<FittedFootprint> results,
        long buildingID)
    {
        var first = results.Count;
        Fit(buildingEdges, band.footprints, settings.edgeBuffer, settings.edgeStep, results, buildingID);
        if (results.Count == first)
            return false;
        if (GetCoverage(results, first, buildingArea) >= settings.minimumCoverage)
            return true;
        results.RemoveRange(first, results.Count - first);
        return false;
    }

    public static void Fit(
        Edge[]? buildingEdges,
        Footprint[]? footprints,
        float buffer,
        float step,
        List<FittedFootprint> results,
        long buildingId)
    {
        if (buildingEdges is { Length: > 0 } && footprints is { Length: > 0 })
            new WallFitting(buildingEdges, footprints, buffer, step, results, buildingId).FitAll();
    }

    public static float GetCoverage(List<FittedFootprint> results, int firstResult, float buildingArea)
    {
        if (buildingArea <= 0)
            return 0;
        var covered = 0f;
        for (var i = firstResult; i < results.Count; i++)
            covered += results[i].footprint.width * results[i].footprint.depth;
        return covered / buildingArea;
    }

    public static float GetArea(Vector3[]? ring) => MathF.Abs(Rings.SignedArea(ring));

    /// <summary>Returns the corner of the façade that is on the left when one looks in the direction of the rotation.</summary>
    public static Vector3 GetPivotCorner(Vector3 facadeStart, Vector3 facadeEnd, Quaternion rotation) =>
        Vector3.Dot(facadeEnd - facadeStart, Vector3.Transform(Vector3.UnitX, rotation)) >= 0 ? facadeStart : facadeEnd;

    public static bool EdgesContainPoint(Edge[] edges, Vector3 point)
    {
        var inside = false;
        foreach (ref readonly var edge in edges.AsSpan())
            if (Rings.IsCrossedRightOf(point.X, point.Z, edge.start.X, edge.start.Z, edge.end.X, edge.end.Z))
                inside = !inside;
        return inside;
    }
}
