using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Triangulates convex polygons, with triangles that all begin at the first point. PERF: nearly every building is convex, and this takes a
/// hundredth of the time of a general triangulation.
/// </summary>
static class ConvexFan
{
    /// <summary>Returns null if the polygon has holes or isn't convex.</summary>
    public static int[]? Triangulate(FlatPolygon polygon)
    {
        if (polygon.componentStart.Length != 1 || polygon.componentCount[0] < 3 || !polygon.isValid)
            return null;
        polygon.calculatePointPointers();
        var turn = CommonTurn(polygon);
        if (turn == 0)
            return null;

        var triangles = new int[(polygon.componentCount[0] - 2) * 3];
        var next = polygon.nextPoint;
        var start = polygon.componentStart[0];
        var b = next[start];
        var c = next[next[start]];
        for (var i = 0; i < triangles.Length; i += 3, b = c, c = next[c])
            (triangles[i], triangles[i + 1], triangles[i + 2]) = turn < 0 ? (start, b, c) : (start, c, b);
        return triangles;
    }

    /// <summary>
    /// Returns -1 if all corners turn right, 1 if all turn left, and otherwise 0. In a star all corners turn the same way too, but it goes
    /// around more than once, so it returns 0.
    /// </summary>
    static int CommonTurn(FlatPolygon polygon)
    {
        var points = polygon.points;
        var next = polygon.nextPoint;
        var turn = 0;
        var changesOfSide = 0;
        var lastSide = 0;
        var a = polygon.componentStart[0];
        var before = points[a] - points[polygon.prevPoint[a]];
        for (var i = polygon.componentCount[0]; i >= 0; i--, a = next[a])
        {
            var after = points[next[a]] - points[a];
            var corner = MathF.Sign(GeneralGeometry.cross(before, after));
            if (corner == 0 ? Vector2.Dot(before, after) < 0 : corner == -turn)
                return 0;
            if (corner != 0)
                turn = corner;

            var side = after.X != 0 ? MathF.Sign(after.X) : 0;
            if (side != 0 && side != lastSide)
            {
                if (lastSide != 0)
                    changesOfSide++;
                lastSide = side;
            }
            before = after;
        }
        return changesOfSide <= 2 ? turn : 0;
    }
}
