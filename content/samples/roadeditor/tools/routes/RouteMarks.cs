using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Draws a route. Each lane is coloured only where vehicles of the route drive on it.</summary>
static class RouteMarks
{
    const float Width = 2.2f; // metres

    static readonly Color selected = Look.Accent.WithAlpha(0.55f),
        other = Look.Good.WithAlpha(0.4f),
        offer = Look.Text.WithAlpha(0.7f),
        touching = Look.Text.WithAlpha(0.3f),
        gap = Look.Bad;

    public static void Draw(TrafficRoute route, bool isSelected)
    {
        var color = isSelected ? selected : other;
        route.Highlight();
        foreach (var lane in route.Routes.Where(static lane => lane.Exists()))
            GroundGizmos.Line(DrivenPart(lane, route.GetDrivenStart(lane)), Width, color);
        foreach (var (start, end) in Changes(route))
            GroundGizmos.Strip(start, end, Width, Width, color);
    }

    static IEnumerable<(Vector3 Start, Vector3 End)> Changes(TrafficRoute route) =>
        from made in route.RouteChangeLaneTransitions
        where made.SourcePath.Exists() && made.TargetPath.Exists()
        select (TrafficRoute.GetSourceTransitionPoint(made, made.SourcePath), TrafficRoute.GetSourceTransitionPoint(made, made.TargetPath));

    public static void DrawHandles(TrafficRoute route)
    {
        foreach (var (start, end) in Changes(route))
        {
            // The end looks like a selected point, so that the user can tell it from the start.
            EditorMarks.Point(start, isSelected: false);
            EditorMarks.Point(end, isSelected: true);
        }
    }

    /// <summary>Marks lanes that touch the route.</summary>
    public static void DrawOthers(IEnumerable<Path> lanes)
    {
        foreach (var lane in lanes)
            GroundGizmos.Line(lane.WaypointPositions, Width / 2, touching);
    }

    /// <summary>Marks a lane that can come next, or that a click would add.</summary>
    public static void DrawOffer(Path lane) => GroundGizmos.Line(lane.WaypointPositions, Width / 2, offer);

    /// <summary>Marks the ends of lanes after which the route has a gap.</summary>
    public static void DrawGaps(TrafficRoute route)
    {
        foreach (var lane in RouteGaps.FindGaps(route))
            GroundGizmos.Ring(lane.EndPosition, 1.2f, 1.7f, gap);
    }

    static List<Vector3> DrivenPart(Path lane, float start)
    {
        var length = lane.GetPathLength();
        var end = start + lane.HightlightNormalizedLength * length;
        List<Vector3> points = [PathHelper.GetPosition(lane, start / length)];
        var along = 0f;
        for (var i = 1; i < lane.WayPoints.Count && along < end; i++)
        {
            along += Vector3.Distance(lane.WayPoints[i - 1].Transform.Position, lane.WayPoints[i].Transform.Position);
            if (along > start && along < end)
                points.Add(lane.WayPoints[i].Transform.Position);
        }
        return [.. points, PathHelper.GetPosition(lane, end / length)];
    }
}
