using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Finds the tile's lanes, and cuts away the parts of buildings that block them. In maps, streets may run beneath houses, and they are
/// narrower than a truck needs. The waypoints of the lines must be known.
/// </summary>
public sealed class TileRoadClearance : TileStep
{
    /// <summary>
    /// At a corner, a trailer takes the straight line from the point this far before the corner to the point this far behind it, in metres.
    /// </summary>
    const float CornerCut = 8;

    /// <summary>
    /// The cosine of the angle between two directions from a corner. Below it, the street is so straight that a trailer cuts off less than
    /// a metre.
    /// </summary>
    const float NearlyStraight = -0.97f;

    /// <summary>A curve that deviates from a straight line by less than this counts as straight. In metres.</summary>
    const float Bulge = 0.4f;
    const int CurveSteps = 16;

    /// <summary>For each building that blocks a lane, the buildings that remain of it after cutting.</summary>
    readonly Dictionary<BuildingPolygon, List<BuildingPolygon>> blockingBuildings = [];
    Lanes? lanes;

    public override string StepTitle => "Road clearance";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        lanes = new Lanes(tile.SceneTileCenter);
        var traces = tile.GetFeatures<StreetTrace>(StreetTrace.Slot) ?? [];
        foreach (var trace in traces)
            lanes.Add(trace.featureWorldPoints);
        AddCorners(traces, lanes);
        foreach (var line in tile.GetFeatures<Line>(Line.FinalizedSlot) ?? [])
            if (!line.removeFlag)
                AddAsphalt(line, lanes);
        lanes.Trim();
        blockingBuildings.Clear();
        foreach (var building in tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot) ?? [])
        {
            var distance = lanes.DistanceTo(building, BuildingPolygon.FarFromStreet);
            if (distance < Lanes.FreeDistance || lanes.BeginInside(building))
                blockingBuildings[building] = BuildingCutter.CutAwayLanes(building, lanes);
            else
                building.StreetDistance = distance;
        }
    }

    /// <summary>
    /// Adds the line by its waypoints, and each curve by more points. The number of waypoints is limited, so a curve may leave the straight
    /// line between two of them.
    /// </summary>
    static void AddAsphalt(Line line, Lanes lanes)
    {
        lanes.Add(line.roadWaypointPoints);
        Span<Vector3> points = stackalloc Vector3[CurveSteps + 1];
        for (var curve = 0; curve < LineMath.GetSplineCurveCount(line.splinePoints); curve++)
        {
            if (LineMath.IsSplineCurveStraight(line.splinePoints, curve, Bulge))
                continue;
            LineMath.GetCurvePoints(line.splinePoints, curve, out var a, out var b, out var c, out var d);
            for (var i = 0; i <= CurveSteps; i++)
                points[i] = LineMath.CubicBezier(a, b, c, d, (float)i / CurveSteps);
            lanes.Add(points);
        }
    }

    /// <summary>
    /// Adds the straight line that a trailer takes at a corner, for each pair of directions that lead away from the same point. They may
    /// belong to one street or to two.
    /// </summary>
    static void AddCorners(List<StreetTrace> traces, Lanes lanes)
    {
        var directionsFrom = new Dictionary<Vector3, List<Vector3>>();
        foreach (var points in traces.Select(static trace => trace.featureWorldPoints))
            for (var i = 1; i < points.Length; i++)
            {
                AddDirection(points[i - 1], points[i]);
                AddDirection(points[i], points[i - 1]);
            }

        void AddDirection(Vector3 corner, Vector3 next)
        {
            var direction = (next - corner).Normalized();
            if (!directionsFrom.TryGetValue(corner, out var others))
                directionsFrom[corner] = others = [];
            foreach (var other in others)
                if (Vector3.Dot(direction, other) > NearlyStraight)
                    lanes.Add([corner + direction * CornerCut, corner + other * CornerCut]);
            others.Add(direction);
        }
    }

    public override void FinalizeProcessing(Tile tile)
    {
        tile.Lanes = lanes;
        foreach (var building in blockingBuildings.Keys)
            building.ExitMarked = true;
        if (blockingBuildings.Count == 0)
            return;
        foreach (var slot in tile.tileFeaturesBlock.Slots.Where(static slot => slot.ClrType == typeof(BuildingPolygon)))
            tile.ReplaceFinalFeatures(slot, WithRemains(tile.GetFeatures<BuildingPolygon>(slot)!));
    }

    /// <summary>
    /// Replaces buildings by what remains of them. If nothing remains, the building stays in the list but is never
    /// shown.
    /// </summary>
    List<BuildingPolygon> WithRemains(List<BuildingPolygon> buildings)
    {
        var result = new List<BuildingPolygon>(buildings.Count + blockingBuildings.Count);
        foreach (var building in buildings)
            if (blockingBuildings.GetValueOrDefault(building) is { Count: > 0 } remains)
                result.AddRange(remains);
            else
                result.Add(building);
        return result;
    }

    public override object Clone() => new TileRoadClearance();
}
