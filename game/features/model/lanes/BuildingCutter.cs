using System.Numerics;
using Clipper2Lib;

namespace Streethaul.Features;

/// <summary>
/// Cuts away the parts of a building that are too near to a lane. If a street leads through the building, two buildings remain.
/// </summary>
static class BuildingCutter
{
    const double Narrowest = 4; // metres; narrower remains of a building are dropped
    const double SmallestStep = 0.25; // metres; smaller steps in a wall are straightened

    /// <summary>
    /// With more pieces of lanes than this, the whole building is dropped. It is twice the number under the largest real hall. Faulty map
    /// data may contain buildings as large as the city, and cutting all streets out of one takes seconds.
    /// </summary>
    const int MostLanes = 500;

    public static List<BuildingPolygon> CutAwayLanes(BuildingPolygon building, Lanes lanes)
    {
        var center = new Vector2(building.featureCenter.X, building.featureCenter.Z);
        PathsD outline = [Path(building.featureWorldPoints), .. building.GetHoleWorldPoints().Select(Path)];
        const double freeDistance = Lanes.FreeDistance + 2 * SmallestStep;
        if (lanes.Near(building, (float)(freeDistance * Math.Sqrt(2)), MostLanes) is not { } near)
            return [];
        PathsD lines = [.. near.Select(piece => new PathD { Point(piece.From), Point(piece.To) })];
        var street = Clipper.InflatePaths(lines, freeDistance, JoinType.Square, EndType.Square);
        var rest = Clipper.Difference(outline, street, FillRule.EvenOdd);
        var cores = Clipper.InflatePaths(rest, -Narrowest / 2, JoinType.Miter, EndType.Polygon);
        var rings = Clipper.SimplifyPaths(Clipper.InflatePaths(cores, Narrowest / 2, JoinType.Miter, EndType.Polygon), SmallestStep);

        // The clipping library returns outer rings counter-clockwise, but those of buildings must run clockwise.
        List<Vector3[]> turned = [.. rings.Where(ring => ring.Count > 2).Select(ring => ring.Select(Position).Reverse().ToArray())];
        return [.. WaterRingMapping.ClassifyRings(turned).Select(part => building.WithOutline(part.outerRing, part.holes))
            .Where(part => !lanes.AreBlockedBy(part))];

        PathD Path(Vector3[] ring) => [.. ring.Select(point => Point(new Vector2(point.X, point.Z)))];
        PointD Point(Vector2 point) => new(point.X - center.X, point.Y - center.Y);
        Vector3 Position(PointD point) => new((float)point.x + center.X, 0, (float)point.y + center.Y);
    }
}
