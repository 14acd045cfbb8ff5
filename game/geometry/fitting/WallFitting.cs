/*
 * Walks along each wall from start to end and places footprints behind it. FitAll moves the
 * position, TryPlace writes a rectangle into candidate for each footprint, and FitsInBuilding and
 * OverlapsPlaced test it. What passes goes to results at once, so that later positions and walls
 * keep clear of it.
 */
using System.Numerics;
using static Streethaul.Geometry.PremadeBuildingFitting;

namespace Streethaul.Geometry;

/// <summary>
/// Places ready-made buildings along the walls of one building of the map. At each position it takes the largest that fits.
/// </summary>
sealed class WallFitting(Edge[] walls, Footprint[] footprints, float buffer, float step, List<FittedFootprint> results, long buildingId)
{
    const float Feeler = 0.1f;

    /// <summary>
    /// Results of earlier buildings may already be in the list. OverlapsPlaced begins here and
    /// compares only with those added since.
    /// </summary>
    readonly int first = results.Count;
    /// <summary>
    /// Needs at least one footprint, because Min throws on an empty array.
    /// </summary>
    readonly float narrowest = footprints.Min(f => f.width);

    /// <summary>The corners of the model that is being tested. The array is reused; a model that fits gets a copy.</summary>
    readonly Vector3[] candidate = new Vector3[4];

    public void FitAll()
    {
        foreach (var wall in walls)
        {
            if (wall.magnitude < 2 * buffer + narrowest || !TryGetInwardsDirection(wall, out var inwards))
                continue;
            // With a buffer of 0.05 and a width of 10, the next position after 0.05 is 10.1. Where
            // nothing fits, the loop relies on a step above 0 to end.
            for (var along = buffer; along + narrowest <= wall.magnitude - buffer;)
                along += TryPlace(wall, inwards, along, out var width) ? width + buffer : step;
        }
    }

    bool TryGetInwardsDirection(in Edge wall, out Vector3 inwards)
    {
        inwards = wall.directionRight;
        // Probes a point beside the wall's middle, here and then on the other side, so the walls
        // may run in either direction.
        if (EdgesContainPoint(walls, wall.midPoint + inwards * Feeler))
            return true;
        inwards = -inwards;
        return EdgesContainPoint(walls, wall.midPoint + inwards * Feeler);
    }

    bool TryPlace(in Edge wall, Vector3 inwards, float along, out float width)
    {
        // The first that fits wins, so the largest is preferred only if the array lists it first.
        foreach (var footprint in footprints)
        {
            width = footprint.width;
            if (along + width > wall.magnitude - buffer)
                continue;
            candidate[0] = wall.start + wall.directionNormalized * along + inwards * buffer;
            candidate[1] = candidate[0] + wall.directionNormalized * width;
            candidate[2] = candidate[1] + inwards * footprint.depth;
            candidate[3] = candidate[0] + inwards * footprint.depth;
            if (!FitsInBuilding() || OverlapsPlaced())
                continue;
            results.Add(CreateFitted(footprint, -inwards));
            return true;
        }
        width = 0;
        return false;
    }

    bool FitsInBuilding()
    {
        foreach (var corner in candidate)
            if (!EdgesContainPoint(walls, corner))
                return false;
        // Corners inside aren't enough: in a U-shaped building, a rectangle can reach from arm to
        // arm across the gap.
        foreach (ref readonly var wall in walls.AsSpan())
            if (Rings.Contains(candidate, wall.start) || IsCrossedBy(wall.start, wall.end))
                return false;
        return true;
    }

    /// <summary>
    /// The corner tests find a rectangle inside another. The edge tests find two that cross like a
    /// plus sign, where neither has a corner in the other.
    /// </summary>
    bool OverlapsPlaced()
    {
        for (var i = first; i < results.Count; i++)
        {
            var placed = results[i].corners;
            if (Rings.ContainsAny(placed, candidate) || Rings.ContainsAny(candidate, placed))
                return true;
            for (var k = 0; k < placed.Length; k++)
                if (IsCrossedBy(placed[k], placed[(k + 1) % placed.Length]))
                    return true;
        }
        return false;
    }

    bool IsCrossedBy(Vector3 start, Vector3 end)
    {
        for (var k = 0; k < candidate.Length; k++)
            if (PolygonExtensions.DoEdgesIntersect(candidate[k], candidate[(k + 1) % candidate.Length], start, end))
                return true;
        return false;
    }

    /// <summary>The height comes from the model's offset, not from the building.</summary>
    FittedFootprint CreateFitted(Footprint footprint, Vector3 outwards)
    {
        var rotation = Rotations.Look(outwards);
        var position = GetPivotCorner(candidate[0], candidate[1], rotation) + Vector3.Transform(footprint.offset.OnGround(), rotation);
        return new FittedFootprint(footprint, [.. candidate], position with { Y = footprint.offset.Y }, rotation, buildingId);
    }
}
