using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Remembers the names of a route's lanes, so that they are known even after their piece of road was destroyed.</summary>
sealed class RouteLanes : SceneComponent
{
    /// <summary>
    /// A lane is named by the nodes at its two ends and its number there, not by its number among the paths that begin there. So it is
    /// still found when other paths are added or removed.
    /// </summary>
    public sealed record Name(string From, int FromLane, string To, int ToLane);

    readonly Dictionary<Path, Name> names = [];

    public List<Name> NamesOf(TrafficRoute route)
    {
        foreach (var lane in route.Routes.Where(static lane => lane.Exists() && lane.SourceTrafficNode.Exists()))
            names[lane] = NameOf(lane);
        return [.. route.Routes.Select(lane => names[lane])];
    }

    static Name NameOf(Path lane) => new(
        EditedNetwork.NameOf(lane.SourceTrafficNode!),
        lane.IsExternal ? -1 - lane.SourceLaneIndex : lane.SourceLaneIndex,
        EditedNetwork.NameOf(lane.ConnectedTrafficNode!),
        lane.ConnectedLaneIndex);

    /// <summary>Returns null for a lane that doesn't exist. The network remembers the names of missing nodes.</summary>
    public static Path? Find(Name name, EditedNetwork network) =>
        network.Find<TrafficNode>(name.From) is not { } from || network.Find<TrafficNode>(name.To) is not { } to ? null
        : from.Lanes.Concat(from.ExternalLanes).SelectMany(static lane => lane.paths)
            .FirstOrDefault(path => path.ConnectedTrafficNode == to && NameOf(path) == name);
}
