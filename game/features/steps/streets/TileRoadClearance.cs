using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Marks the buildings that reach into a lane, so that nobody shows them: maps let streets run beneath houses, and their streets
/// are narrower than a truck needs. Wants the waypoints, and a snapshot of both slots.
/// </summary>
public sealed class TileRoadClearance : TileStep
{
    /// <summary>From the centre line to the far side of a truck in its lane, with the room that a trailer needs in bends.</summary>
    const float Reach = 4;

    readonly List<BuildingPolygon> inTheWay = [];

    public override string StepTitle => "Road clearance";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        inTheWay.Clear();
        var snapshot = tile.neighborSnapshot!;
        var (start, count) = snapshot.RangeOf(BuildingPolygon.Slot);
        var boxes = new FootprintBox[count];
        for (var i = 0; i < count; i++) boxes[i] = FootprintBox.Of(snapshot[start + i]);
        var lines = tile.GetFeatures<Line>(Line.FinalizedSlot) ?? [];
        for (var i = 0; i < lines.Count; i++)
        {
            if (lines[i].removeFlag) continue;
            // The waypoints leave out the ends, which lie in junctions.
            var way = lines[i].featureWorldPoints;
            var lane = FootprintBox.Around(way, Reach);
            foreach (var neighbor in snapshot.NeighborsOf(snapshot.IndexOf(Line.FinalizedSlot, i)))
                if (neighbor >= start && neighbor < start + count && boxes[neighbor - start].Overlaps(lane)
                    && Blocks((BuildingPolygon)snapshot[neighbor], way)) inTheWay.Add((BuildingPolygon)snapshot[neighbor]);
        }
    }

    static bool Blocks(BuildingPolygon building, Vector3[] way)
    {
        for (var i = 1; i < way.Length; i++)
            foreach (ref readonly var wall in building.polygonWorldEdges.AsSpan())
                if (IsClose(way[i - 1], way[i], wall)) return true;
        return PolygonExtensions.PointsContainPoint(building.featureWorldPoints, way[0]);
    }

    static bool IsClose(Vector3 from, Vector3 to, in Edge wall) =>
        IsClose(wall.start, from, to) || IsClose(wall.end, from, to) || IsClose(from, wall.start, wall.end) || IsClose(to, wall.start, wall.end)
        || PolygonExtensions.DoEdgesIntersect(from, to, wall);

    static bool IsClose(Vector3 point, Vector3 from, Vector3 to) =>
        LineMath.ProjectPointOnLineAndClamp(from, to, point).IsCloseToDistance(point, Reach);

    public override void FinalizeProcessing(Tile tile)
    {
        foreach (var building in inTheWay) building.ExitMarked = true;
    }

    public override object Clone() => new TileRoadClearance();
}
