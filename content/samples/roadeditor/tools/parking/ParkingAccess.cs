using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Where cars leave the road for parking places, and where they come back to it: a lane, its two ends, or a single node. Kept by names.
/// </summary>
/// <param name="From">The lane, or the node from which cars come.</param>
/// <param name="To">The node to which they go. Empty for a lane.</param>
sealed record ParkingAccess(ParkingConnectionSourceType Source, string From, string To = "")
{
    public static ParkingAccess OnLane(Path lane) => new(ParkingConnectionSourceType.Path, EditedNetwork.NameOf(lane));

    public static ParkingAccess AtEndsOf(Path lane) => new(
        ParkingConnectionSourceType.Node,
        EditedNetwork.NameOf(lane.SourceTrafficNode!),
        EditedNetwork.NameOf(lane.ConnectedTrafficNode!));

    public static ParkingAccess At(TrafficNode node) => new(ParkingConnectionSourceType.SingleNode, EditedNetwork.NameOf(node));

    /// <summary>Null if its road is gone.</summary>
    public static ParkingAccess? Of(ParkingLineData line) => line.ConnectionSourceType switch
    {
        ParkingConnectionSourceType.Path when line.SourcePath.Exists() => OnLane(line.SourcePath),
        ParkingConnectionSourceType.SingleNode when line.SourceTrafficNode.Exists() => At(line.SourceTrafficNode),
        ParkingConnectionSourceType.Node when LaneBetween(line.SourceTrafficNode, line.TargetTrafficNode) is { } lane => AtEndsOf(lane),
        _ => null,
    };

    /// <summary>Null if it is gone.</summary>
    public BesideLane? Find(EditedNetwork network) => Source switch
    {
        ParkingConnectionSourceType.Path => network.Look<Path>(From) is { } lane ? new(lane) : null,
        ParkingConnectionSourceType.SingleNode => network.Look<TrafficNode>(From) is { } node ? new(node) : null,
        _ => LaneBetween(network.Look<TrafficNode>(From), network.Look<TrafficNode>(To)) is { } lane ? new(lane) : null,
    };

    /// <summary>The lane at the kerb.</summary>
    public static Path? LaneBetween(TrafficNode? from, TrafficNode? to) =>
        from.Exists() && to.Exists() && from.Lanes.Count > 0 ? from.Lanes[^1].paths.Find(path => path.ConnectedTrafficNode == to) : null;
}
