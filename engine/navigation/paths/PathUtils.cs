using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Straightens a path from polygon to polygon, so that it turns only at corners of the mesh.</summary>
public static class PathUtils
{
    /// <summary>The id of the agent type with this name, or -1.</summary>
    public static int GetAgentType(string name)
    {
        foreach (var type in NavigationAgentType.All)
            if (type.Name == name)
                return type.Id;
        return -1;
    }

    /// <summary>Whether all flags of the first status are also set in the second.</summary>
    public static bool HasStatus(PathQueryStatus a, PathQueryStatus b) => (a & ~b) == 0;

    /// <summary>Positive if the second vector points to the right of the first, seen from above.</summary>
    public static float Perp2D(Vector3 u, Vector3 v) => u.Z * v.X - u.X * v.Z;

    public static void Swap(ref Vector3 a, ref Vector3 b) => (a, b) = (b, a);

    /// <param name="path">The polygons that the path crosses.</param>
    /// <param name="straightPath">Receives the corners, from start to end.</param>
    /// <param name="vertexSide">Receives the side of the path on which each corner lies: -1 left, 1 right,
    /// 0 for the end. May be empty.</param>
    /// <param name="straightPathCount">Receives the number of corners, at most <paramref name="maxStraightPath"/>.</param>
    public static PathQueryStatus FindStraightPath(
        Vector3 startPos,
        Vector3 endPos,
        ReadOnlySpan<NavigationPolygon?> path,
        int pathSize,
        Span<NavigationLocation> straightPath,
        Span<StraightPathFlags> straightPathFlags,
        Span<float> vertexSide,
        ref int straightPathCount,
        int maxStraightPath)
    {
        if (path[0] is not { IsRemoved: false })
        {
            straightPath[0] = default;
            return PathQueryStatus.Failure;
        }
        straightPath[0] = new NavigationLocation(path[0], startPos);
        straightPathFlags[0] = StraightPathFlags.Start;
        int n = 1, apexIndex = 0;
        if (pathSize > 1)
        {
            var apex = startPos; // the last corner

            // The offsets from it to both ends of the narrowest gap so far. Any straight line between them stays on the mesh.
            Vector3 left = default, right = default;
            int leftIndex = -1, rightIndex = -1;
            for (var i = 1; i <= pathSize; i++)
            {
                Vector3 vl = endPos, vr = endPos;
                if (i < pathSize && !NavigationQuery.GetPortalPoints(path[i - 1]!, path[i]!, out vl, out vr))
                    return PathQueryStatus.Failure;
                vl -= apex;
                vr -= apex;
                if (Perp2D(vl, vr) < 0)
                    Swap(ref vl, ref vr);

                var turnsLeft = Perp2D(left, vr) < 0;
                if (turnsLeft || Perp2D(right, vl) > 0)
                {
                    var corner = apex + (turnsLeft ? left : right);
                    var cornerIndex = turnsLeft ? leftIndex : rightIndex;
                    n = RetracePortals(apexIndex, cornerIndex, path, n, corner, straightPath, straightPathFlags, maxStraightPath);
                    if (!vertexSide.IsEmpty)
                        vertexSide[n - 1] = turnsLeft ? -1 : 1;
                    if (n == maxStraightPath)
                    {
                        straightPathCount = n;
                        return PathQueryStatus.Success;
                    }
                    apex = corner;
                    left = right = default;
                    i = apexIndex = cornerIndex;
                    continue;
                }
                if (Perp2D(left, vl) >= 0)
                {
                    left = vl;
                    leftIndex = i;
                }
                if (Perp2D(right, vr) <= 0)
                {
                    right = vr;
                    rightIndex = i;
                }
            }
        }
        if (n > 0 && Vector3.DistanceSquared(straightPath[n - 1].Position, endPos) < 1e-10f)
            n--;
        n = RetracePortals(apexIndex, pathSize - 1, path, n, endPos, straightPath, straightPathFlags, maxStraightPath);
        if (!vertexSide.IsEmpty)
            vertexSide[n - 1] = 0;
        if (n < maxStraightPath)
            straightPathFlags[n - 1] = StraightPathFlags.End;
        straightPathCount = n;
        return PathQueryStatus.Success;
    }

    /// <summary>
    /// Adds a corner. Before it, adds the points at which the path enters or leaves a connection outside the
    /// mesh. Returns the new number of corners.
    /// </summary>
    public static int RetracePortals(int startIndex, int endIndex, ReadOnlySpan<NavigationPolygon?> path, int n, Vector3 termPos,
        Span<NavigationLocation> straightPath, Span<StraightPathFlags> straightPathFlags, int maxStraightPath)
    {
        for (var k = startIndex; k < endIndex - 1; k++)
        {
            var from = path[k]!;
            var to = path[k + 1]!;
            if (from.Type == to.Type)
                continue;
            NavigationQuery.GetPortalPoints(from, to, out var left, out var right);
            GeometryUtils.SegmentSegmentCPA(out var crossing, out _, left, right, straightPath[n - 1].Position, termPos);
            straightPath[n] = new NavigationLocation(to, crossing);
            straightPathFlags[n] = FlagsOf(to);
            if (++n == maxStraightPath)
                return maxStraightPath;
        }
        straightPath[n] = new NavigationLocation(path[endIndex], termPos);
        straightPathFlags[n] = FlagsOf(path[endIndex]!);
        return n + 1;
    }

    static StraightPathFlags FlagsOf(NavigationPolygon polygon) =>
        polygon.Type == NavigationPolygonType.OffMeshConnection ? StraightPathFlags.OffMeshConnection : 0;
}
