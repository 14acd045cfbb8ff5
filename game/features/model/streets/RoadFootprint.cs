/*
 * Tests whether a point lies on a road or its margin, and supplies a ring for each segment. The
 * constructor computes a half width that includes the margin, and a bounding box with which
 * Contains rejects distant points before it tests single segments. Height plays no part in that
 * test: Piece drops it, so the Y of a Vector2 here is a world Z. The box is computed once, so the
 * points must not change afterwards.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>The ground that a road covers: one rectangle for each segment of its centre line.</summary>
sealed class RoadFootprint
{
    readonly Vector3[] centerLine;
    readonly float roadWidth, halfWidth;

    /// <summary>
    /// Starts inverted so that the first corner replaces both; without a usable segment it stays
    /// so, and Contains returns false.
    /// </summary>
    public readonly Vector2 Min = new(float.MaxValue), Max = new(-float.MaxValue);

    public RoadFootprint(Vector3[] centerLine, float roadWidth)
    {
        this.centerLine = centerLine;
        this.roadWidth = roadWidth;
        halfWidth = roadWidth / 2 + RoadConstants.roadFootprintBuffer;
        for (var i = 1; i < centerLine.Length; i++)
        {
            var (start, along) = Piece(i);
            if (along == Vector2.Zero)
                continue; // a repeated point has no sides
            var side = new Vector2(-along.Y, along.X) * (halfWidth / along.Length());
            foreach (var corner in (ReadOnlySpan<Vector2>)[start + side, start - side, start + along + side, start + along - side])
                (Min, Max) = (Vector2.Min(Min, corner), Vector2.Max(Max, corner));
        }
    }

    /// <summary>Creates a closed ring around each segment.</summary>
    public List<Vector3[]> Rectangles()
    {
        var rectangles = new List<Vector3[]>();
        for (var i = 1; i < centerLine.Length; i++)
        {
            if (!(Vector3.DistanceSquared(centerLine[i - 1], centerLine[i]) > float.Epsilon))
                continue;
            PolygonExtensions.GeneratePolygonPointsFromSegment(centerLine[i - 1], centerLine[i], out _, out var rectangle,
                roadWidth, 0, RoadConstants.roadFootprintBuffer);
            rectangles.Add(rectangle);
        }
        return rectangles;
    }

    /// <summary>Checks for each segment whether the point lies beside it and near enough.</summary>
    public bool Contains(Vector3 point)
    {
        if (!(point.X >= Min.X && point.X <= Max.X && point.Z >= Min.Y && point.Z <= Max.Y))
            return false;
        for (var i = 1; i < centerLine.Length; i++)
        {
            var (start, along) = Piece(i);
            var to = new Vector2(point.X, point.Z) - start;
            var squared = along.LengthSquared();
            var forward = Vector2.Dot(to, along);
            var sideways = along.X * to.Y - along.Y * to.X;
            // Comparing squares scaled by the squared length avoids a root and a division: for a
            // segment of 10 metres and a half width of 4.5, a point 4 metres aside gives 1600 <=
            // 2025. A repeated point would pass the other tests with zeros, hence the last one.
            if (forward >= 0 && forward <= squared && sideways * sideways <= halfWidth * halfWidth * squared && squared > 0)
                return true;
        }
        return false;
    }

    (Vector2 Start, Vector2 Along) Piece(int end)
    {
        var a = centerLine[end - 1];
        var b = centerLine[end];
        return (new(a.X, a.Z), new(b.X - a.X, b.Z - a.Z));
    }
}
