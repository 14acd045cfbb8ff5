/*
 * Sorts rings in one pass by their direction, so an outline must come before its holes; a hole
 * without a parent is logged and dropped.
 */
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Groups rings: each clockwise outline is followed by the holes inside it.</summary>
static class HoleCollection
{
    public static List<List<Vector2[]>> Collect(List<Vector2[]> polygons)
    {
        var groups = new List<List<Vector2[]>>();
        var current = 0;
        for (var i = 0; i < polygons.Count; i++)
        {
            var ring = polygons[i];
            if (!GeneralGeometry.isCounterClockwise(ring))
            {
                current = groups.Count;
                groups.Add([ring]);
            }
            else if (i == 0)
                Log.Error("Found hole as the first polygon. Discarding hole.");
            else if (FindParent(ring, groups, ref current))
                groups[current].Add(ring);
            else
                Log.Error("Discarding hole without parent.");
        }
        return groups;
    }

    /// <summary>
    /// Moves current back to the outline where the search stops. The next hole starts there, even
    /// after a failure, until a new outline resets it.
    /// </summary>
    static bool FindParent(Vector2[] hole, List<List<Vector2[]>> groups, ref int current)
    {
        // True if all earlier rings were discarded holes; groups[0] would then throw.
        if (groups.Count == 0)
            return false;
        for (var tries = 1; !GeneralGeometry.anyPointInPolygon(hole, groups[current][0]); tries++, current--)
            if (current == 0 || tries == GeneralGeometry.HOLE_TRIES)
                return false;
        // One point inside ends the search, so a hole that is partly outside is rejected without
        // trying earlier outlines.
        return GeneralGeometry.polygonInPolygon(hole, groups[current][0]);
    }
}
