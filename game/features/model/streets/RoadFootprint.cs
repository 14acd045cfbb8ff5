using System.Numerics;

namespace Streethaul.Features;

/// <summary>The ground that a road covers: one rectangle per piece of its centre line.</summary>
sealed class RoadFootprint
{
    public readonly List<Vector3[]> Rectangles = [];
    public readonly Vector2 Min = new(float.MaxValue), Max = new(-float.MaxValue);

    public RoadFootprint(Vector3[] centerLine, float roadWidth)
    {
        for (var i = 1; i < centerLine.Length; i++)
        {
            if (!(Vector3.DistanceSquared(centerLine[i - 1], centerLine[i]) > float.Epsilon)) continue;
            PolygonExtensions.GeneratePolygonPointsFromSegment(centerLine[i - 1], centerLine[i], out _, out var rectangle, roadWidth, 0, RoadConstants.roadFootprintBuffer);
            Rectangles.Add(rectangle);
            foreach (var corner in rectangle)
            {
                var onGround = new Vector2(corner.X, corner.Z);
                (Min, Max) = (Vector2.Min(Min, onGround), Vector2.Max(Max, onGround));
            }
        }
    }

    public bool Contains(Vector3 point)
    {
        if (!(point.X >= Min.X && point.X <= Max.X && point.Z >= Min.Y && point.Z <= Max.Y)) return false;
        foreach (var rectangle in Rectangles)
            if (PolygonExtensions.PointsContainPoint(rectangle, point)) return true;
        return false;
    }
}
