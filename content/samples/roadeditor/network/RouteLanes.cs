using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Knows the lanes of a route by name, also when they have just been destroyed with their piece of road.</summary>
sealed class RouteLanes : SceneComponent
{
    /// <summary>By where it leads: other lanes that somebody adds or removes at its node don't matter then.</summary>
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

    /// <summary>Null for what isn't there, which the network remembers.</summary>
    public static Path? Find(Name name, EditedNetwork network) =>
        network.Find<TrafficNode>(name.From) is not { } from || network.Find<TrafficNode>(name.To) is not { } to ? null
        : from.Lanes.Concat(from.ExternalLanes).SelectMany(static lane => lane.paths)
            .FirstOrDefault(path => path.ConnectedTrafficNode == to && NameOf(path) == name);
}
