using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Draws the details of a selected path: its waypoints with their speed limits, the handles of its curve, its intersections with other
/// paths, and the paths that follow it.
/// </summary>
static class PathMarks
{
    static readonly Color handle = Look.Text.WithAlpha(0.6f), intersection = Look.Bad, next = Look.Good.WithAlpha(0.6f);

    public static void Draw(Path path, RoadEditor editor)
    {
        foreach (var onwards in PathsAfter(path))
            GroundGizmos.Line(onwards.WaypointPositions, 0.6f, next);
        EditorMarks.Highlight(path);
        DrawHandles(path);
        DrawWaypoints(path, editor);
        foreach (var other in editor.Network.Paths)
        {
            if (other != path
                && PathHelper.GetPathIntersection(
                    path.WaypointPositionArray,
                    other.WaypointPositionArray,
                    out var stretch,
                    out _) is var place
                && stretch >= 0)
            {
                GroundGizmos.Dot(place, 0.5f, intersection);
            }
        }
    }

    static IEnumerable<Path> PathsAfter(Path path) => path.ConnectedTrafficNode is not { } end ? []
        : end.GetAllPathsAtLane(path.ConnectedLaneIndex, externalLanes: !path.IsExternal) ?? [];

    static void DrawHandles(Path path)
    {
        if (path.PathCurveType == PathCurveType.StraightLine)
            return;
        for (var i = 1; i < path.Nodes.Count; i++)
        {
            if (SmoothLine.Is(path) && i % 3 == 2)
            {
                continue; // these two handles belong to different knots, so no line joins them
            }
            GroundGizmos.Strip(path.Nodes[i - 1].Position, path.Nodes[i].Position, 0.15f, 0.15f, handle);
        }
    }

    static void DrawWaypoints(Path path, RoadEditor editor)
    {
        var speed = -1f;
        foreach (var waypoint in path.WayPoints)
        {
            GroundGizmos.Dot(waypoint.Transform.Position, 0.35f, Look.Dark);
            if (waypoint.SpeedLimit != speed)
            {
                speed = waypoint.SpeedLimit;
                editor.Label(waypoint.Transform.Position + new Vector3(0, 0, 1.5f), $"{speed:0} km/h");
            }
        }
    }
}
