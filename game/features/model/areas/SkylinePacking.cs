using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Places ready-made buildings side by side along the inside of a footprint's walls. At each position it takes the first that fits.
/// </summary>
sealed class SkylinePacking(Vector3[] ring, List<BuildingArchetype> archetypes)
{
    const float edgePackingStep = 3, manualPackingBuffer = 0.05f;

    public readonly List<Vector3> Positions = [], Directions = [];
    public readonly List<long> Types = [];
    readonly List<Edge[]> placed = [];

    public void Pack(in Edge wall)
    {
        var along = wall.directionNormalized;
        var inwards = wall.directionRight;
        var cursor = wall.start;
        for (var remaining = wall.magnitude; remaining > 0;)
        {
            var corner = cursor + (inwards + along) * manualPackingBuffer;
            var step = TryPlace(corner, along, inwards, remaining) ?? edgePackingStep;
            cursor = corner + along * step;
            remaining -= step;
        }
    }

    /// <summary>Returns the length of wall that the placed building takes, or null if none fits.</summary>
    float? TryPlace(Vector3 corner, Vector3 along, Vector3 inwards, float remaining)
    {
        foreach (var archetype in archetypes)
        {
            if (remaining <= archetype.longEdge)
                continue;
            var width = along * archetype.longEdge;
            var depth = inwards * archetype.shortEdge;
            Vector3[] corners = [corner, corner + width, corner + width + depth, corner + depth];
            var sides = Rings.Edges(corners);
            if (!PolygonExtensions.PointsContainPoints(ring, corners)
                || placed.Exists(other => PolygonExtensions.DoEdgeArraysIntersect(sides, other)))
                continue;
            placed.Add(sides);
            Positions.Add(Rings.Mean(corners));
            Directions.Add(-inwards);
            Types.Add(archetype.id);
            return archetype.longEdge;
        }
        return null;
    }
}
