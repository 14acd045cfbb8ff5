using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Remembers where the routes led before a step. If the step cuts one of them, for example by a crossroad in one of its roads, the route is
/// led on over the new pieces.
/// </summary>
sealed class RouteCourses(EditedNetwork network)
{
    /// <summary>Distance in metres within which two lanes begin or end at the same place.</summary>
    const float SamePlace = 0.5f;

    sealed record Lane(Vector3 Start, Vector3 End);

    sealed record Course(Lane[] Lanes, int Gaps);

    readonly Course[] before = [.. RoutesPart.Of(network).Select(static route => new Course(
        [.. route.Routes.Select(static lane => new Lane(lane.StartPosition, lane.EndPosition))],
        RouteGaps.FindGaps(route).Count()))];

    /// <summary>Mends the routes that the step has cut. Returns a message about each of them.</summary>
    public IEnumerable<string> Mend()
    {
        var routes = RoutesPart.Of(network);
        if (routes.Length != before.Length)
            yield break;
        Path[] lanes = [.. network.Paths];
        foreach (var (i, route) in routes.Index())
        {
            if (IsWhole(route, before[i]))
                continue;
            var (cut, changes) = (route.Routes.ToArray(), route.RouteChangeLaneTransitions.ToArray());
            if (Follow(before[i], route, lanes) is { } course)
                route.Restore(course, changes.Where(change => course.Contains(change.SourcePath) && course.Contains(change.TargetPath)));
            if (IsWhole(route, before[i]))
            {
                yield return $"Route {i + 1} leads over the changed roads now.";
                continue;
            }
            route.Restore(cut, changes);
            yield return $"Route {i + 1} is cut. Lead it on with tool 7, Routes.";
        }
    }

    static bool IsWhole(TrafficRoute route, Course course) =>
        route.Routes.Count >= course.Lanes.Length && RouteGaps.FindGaps(route).Count() <= course.Gaps;

    /// <summary>Returns the lanes that now lead along the old course. Null if a part of it has no lanes any more.</summary>
    static Path[]? Follow(Course course, TrafficRoute route, Path[] lanes)
    {
        var parts = course.Lanes.Select(lane => Replace(lane, route, lanes)).ToArray();
        return parts.Contains(null) ? null : [.. parts.SelectMany(static part => part!)];
    }

    /// <summary>Returns the lanes that lead now from the start of an old one to its end.</summary>
    static Path[]? Replace(Lane old, TrafficRoute route, Path[] lanes)
    {
        Path[] first = [.. lanes.Where(lane => Vector3.Distance(lane.StartPosition, old.Start) < SamePlace)];
        Path[] last = [.. lanes.Where(lane => Vector3.Distance(lane.EndPosition, old.End) < SamePlace)];
        if (first.Intersect(last).FirstOrDefault() is { } same)
            return [same];
        return first
            .SelectMany(_ => last, (from, to) => RouteGaps.FindConnection(from, to, route) is { } rest ? (Path[])[from, .. rest] : null)
            .OfType<Path[]>()
            .MinBy(static connection => connection.Sum(static lane => lane.GetPathLength()));
    }
}
