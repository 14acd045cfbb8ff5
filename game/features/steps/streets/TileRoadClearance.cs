using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Finds the tile's lanes and sets back the buildings that reach into one: maps let streets run beneath
/// houses, and their streets are narrower than a truck needs. Wants the waypoints.
/// </summary>
public sealed class TileRoadClearance : TileStep
{
    /// <summary>Metres before and behind a corner between which a trailer goes straight across it.</summary>
    const float CornerCut = 8;

    /// <summary>The cosine of a bend that cuts off less than a metre.</summary>
    const float NearlyStraight = -0.97f;

    /// <summary>Metres by which a curve may leave the straight line and still count as one.</summary>
    const float Bulge = 0.4f;
    const int CurveSteps = 16;

    /// <summary>Each with what remains of it.</summary>
    readonly Dictionary<BuildingPolygon, List<BuildingPolygon>> inTheWay = [];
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
        inTheWay.Clear();
        foreach (var building in tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot) ?? [])
        {
            var distance = lanes.DistanceTo(building, BuildingPolygon.FarFromStreet);
            if (distance < Lanes.Room || lanes.EndIn(building))
                inTheWay[building] = SetBack.WhatRemains(building, lanes);
            else
                building.StreetDistance = distance;
        }
    }

    /// <summary>A line has only so many waypoints: where they lie far apart, its curves bulge beyond them.</summary>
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

    /// <summary>Between every two ways that lead out of one point, whether of one street or of two.</summary>
    static void AddCorners(List<StreetTrace> traces, Lanes lanes)
    {
        var waysOut = new Dictionary<Vector3, List<Vector3>>();
        foreach (var points in traces.Select(static trace => trace.featureWorldPoints))
            for (var i = 1; i < points.Length; i++)
            {
                AddWay(points[i - 1], points[i]);
                AddWay(points[i], points[i - 1]);
            }

        void AddWay(Vector3 corner, Vector3 next)
        {
            var way = (next - corner).Normalized();
            if (!waysOut.TryGetValue(corner, out var others))
                waysOut[corner] = others = [];
            foreach (var other in others)
                if (Vector3.Dot(way, other) > NearlyStraight)
                    lanes.Add([corner + way * CornerCut, corner + other * CornerCut]);
            others.Add(way);
        }
    }

    public override void FinalizeProcessing(Tile tile)
    {
        tile.Lanes = lanes;
        foreach (var building in inTheWay.Keys)
            building.ExitMarked = true;
        if (inTheWay.Count == 0)
            return;
        foreach (var slot in tile.tileFeaturesBlock.Slots.Where(static slot => slot.ClrType == typeof(BuildingPolygon)))
            tile.ReplaceFinalFeatures(slot, WithRemains(tile.GetFeatures<BuildingPolygon>(slot)!));
    }

    /// <summary>One of which nothing remains stays in the list with its mark, so that nobody shows it.</summary>
    List<BuildingPolygon> WithRemains(List<BuildingPolygon> buildings)
    {
        var result = new List<BuildingPolygon>(buildings.Count + inTheWay.Count);
        foreach (var building in buildings)
            if (inTheWay.GetValueOrDefault(building) is { Count: > 0 } remains)
                result.AddRange(remains);
            else
                result.Add(building);
        return result;
    }

    public override object Clone() => new TileRoadClearance();
}
