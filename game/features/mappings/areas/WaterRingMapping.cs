using System.Numerics;
using System.Text.Json;

namespace Streethaul.Features;

/// <summary>Groups the rings of an area: each outer ring with the holes inside it.</summary>
public static class WaterRingMapping
{
    public sealed record RingGroup(Vector3[] outerRing, Vector3[][] holes);

    public static List<RingGroup> ClassifyRings(JsonElement ringList, in MapFeature feature) => ClassifyRings(feature.Rings(ringList));

    public static List<RingGroup> ClassifyRings(List<Vector3[]> rings)
    {
        if (rings.Count == 1)
            return [new RingGroup(rings[0], [])];
        var containers = new int[rings.Count];
        for (var i = 0; i < containers.Length; i++)
            containers[i] = FindContainer(rings, i);
        var groups = new List<RingGroup>();
        for (var i = 0; i < rings.Count; i++)
            if (IsOuter(containers, i))
                groups.Add(new RingGroup(rings[i], [.. rings.Where((_, hole) => containers[hole] == i && !IsOuter(containers, hole))]));
        return groups;
    }

    /// <summary>The index of the smallest ring that contains this one, or -1 if there is none.</summary>
    static int FindContainer(List<Vector3[]> rings, int ring)
    {
        var found = -1;
        for (var i = 0; i < rings.Count; i++)
            if (i != ring
                && PolygonExtensions.PointsContainPoints(rings[i], rings[ring])
                && (found == -1 || IsSmaller(rings[i], rings[found])))
                found = i;
        return found;
    }

    static bool IsSmaller(Vector3[] ring, Vector3[] other) => Rings.Area(ring) < Rings.Area(other);

    /// <summary>True if an even number of rings contains this one. So a lake on an island in another lake also has an outer ring.</summary>
    static bool IsOuter(int[] containers, int ring)
    {
        var depth = 0;
        for (; containers[ring] != -1 && depth < containers.Length; ring = containers[ring])
            depth++;
        return depth % 2 == 0;
    }
}
