using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;

namespace Streethaul.Common;

/// <summary>The line along the middle of a lane, which cars follow.</summary>
static class LaneLine
{
    /// <summary>Returns the point of the path's line that is nearest to this place. A removed path has none.</summary>
    public static Vector3? Nearest(PathGraphSystem.Singleton graph, int path, Vector3 place)
    {
        Vector3? nearest = null;
        var nodes = graph.Exist(path) ? graph.GetRouteNodes(path) : [];
        for (var i = 0; i < nodes.Length - 1; i++)
        {
            Vector3 start = nodes[i].Position, segment = nodes[i + 1].Position - start;
            var along = Math.Clamp(Vector3.Dot(place - start, segment) / Math.Max(segment.LengthSquared(), 1e-6f), 0, 1);
            var point = start + segment * along;
            if (nearest is null || Vector3.Distance(place, point) < Vector3.Distance(place, nearest.Value))
                nearest = point;
        }
        return nearest;
    }
}

/// <summary>Finds the lane of each car. Cars switch to the next path a little before they reach it.</summary>
sealed class LaneLines(EntityManager entities)
{
    readonly RuleMemory<(int Path, int Before)> tracks = new();

    /// <summary>
    /// Returns the nearest point of the lines of the car's path and of the one before it. Has to be called once for each car between two
    /// calls of <see cref="EndMoment"/>.
    /// </summary>
    public Vector3? Nearest(Entity car, Vector3 middle, int path)
    {
        if (!tracks.Knows(car, out var track))
            track = (path, path);
        if (track.Path != path)
            track = (path, track.Path);
        tracks.Keep(car, track);
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        var now = LaneLine.Nearest(graph, path, middle);
        var before = LaneLine.Nearest(graph, track.Before, middle);
        return now is null || before is { } last && Vector3.Distance(last, middle) < Vector3.Distance(now.Value, middle) ? before : now;
    }

    public void EndMoment() => tracks.EndMoment();
}
