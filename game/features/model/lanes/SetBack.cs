using System.Numerics;
using Clipper2Lib;

namespace Streethaul.Features;

/// <summary>Takes the walls of a building back from the lanes. A street that runs through it leaves two buildings.</summary>
static class SetBack
{
    /// <summary>Metres: what is narrower is no house, and a smaller step in a wall is smoothed away.</summary>
    const double Narrowest = 4, SmallestStep = 0.25;

    /// <summary>
    /// Twice as many as below the largest hall. A damaged map may draw houses across
    /// the whole city, and to cut out all of its streets takes seconds.
    /// </summary>
    const int MostLanes = 500;

    public static List<BuildingPolygon> WhatRemains(BuildingPolygon building, Lanes lanes)
    {
        var center = new Vector2(building.featureCenter.X, building.featureCenter.Z);
        PathsD outline = [Path(building.featureWorldPoints), .. building.GetHoleWorldPoints().Select(Path)];
        const double room = Lanes.Room + 2 * SmallestStep;
        if (lanes.Near(building, (float)(room * Math.Sqrt(2)), MostLanes) is not { } near)
            return [];
        PathsD lines = [.. near.Select(piece => new PathD { Point(piece.From), Point(piece.To) })];
        var street = Clipper.InflatePaths(lines, room, JoinType.Square, EndType.Square);
        var rest = Clipper.Difference(outline, street, FillRule.EvenOdd);
        var cores = Clipper.InflatePaths(rest, -Narrowest / 2, JoinType.Miter, EndType.Polygon);
        var rings = Clipper.SimplifyPaths(Clipper.InflatePaths(cores, Narrowest / 2, JoinType.Miter, EndType.Polygon), SmallestStep);

        // The clipper's outer rings run counter-clockwise, a building's the other way round.
        List<Vector3[]> turned = [.. rings.Where(ring => ring.Count > 2).Select(ring => ring.Select(Position).Reverse().ToArray())];
        return [.. WaterRingMapping.ClassifyRings(turned).Select(part => building.WithOutline(part.outerRing, part.holes))
            .Where(part => !lanes.AreBlockedBy(part))];

        PathD Path(Vector3[] ring) => [.. ring.Select(point => Point(new Vector2(point.X, point.Z)))];
        PointD Point(Vector2 point) => new(point.X - center.X, point.Y - center.Y);
        Vector3 Position(PointD point) => new((float)point.x + center.X, 0, (float)point.y + center.Y);
    }
}
