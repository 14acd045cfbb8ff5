using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// The place where cars leave the road for parking places and return to it: a lane, its two ends, or a single node. Only names are stored,
/// so it stays valid when the road is created again.
/// </summary>
/// <param name="From">The lane, or the node from which cars come.</param>
/// <param name="To">The node to which cars drive. Empty for a lane and for a single node.</param>
sealed record ParkingAccess(ParkingConnectionSourceType Source, string From, string To = "")
{
    public static ParkingAccess OnLane(Path lane) => new(ParkingConnectionSourceType.Path, EditedNetwork.NameOf(lane));

    public static ParkingAccess AtEndsOf(Path lane) => new(
        ParkingConnectionSourceType.Node,
        EditedNetwork.NameOf(lane.SourceTrafficNode!),
        EditedNetwork.NameOf(lane.ConnectedTrafficNode!));

    public static ParkingAccess At(TrafficNode node) => new(ParkingConnectionSourceType.SingleNode, EditedNetwork.NameOf(node));

    /// <summary>Returns null if the road no longer exists.</summary>
    public static ParkingAccess? Of(ParkingLineData line) => line.ConnectionSourceType switch
    {
        ParkingConnectionSourceType.Path when line.SourcePath.Exists() => OnLane(line.SourcePath),
        ParkingConnectionSourceType.SingleNode when line.SourceTrafficNode.Exists() => At(line.SourceTrafficNode),
        ParkingConnectionSourceType.Node when LaneBetween(line.SourceTrafficNode, line.TargetTrafficNode) is { } lane => AtEndsOf(lane),
        _ => null,
    };

    /// <summary>Cars return to a single node on the lane of the other direction, which a one-way road doesn't have.</summary>
    public static bool CanReturnTo(TrafficNode node) => !node.IsOneWay;

    /// <summary>Returns null if the road no longer exists.</summary>
    public BesideLane? Find(EditedNetwork network) => Source switch
    {
        ParkingConnectionSourceType.Path => network.FindOrNull<Path>(From) is { } lane ? new(lane) : null,
        ParkingConnectionSourceType.SingleNode => network.FindOrNull<TrafficNode>(From) is { } node ? new(node) : null,
        _ => LaneBetween(network.FindOrNull<TrafficNode>(From), network.FindOrNull<TrafficNode>(To)) is { } lane ? new(lane) : null,
    };

    /// <summary>Returns the lane next to the kerb.</summary>
    public static Path? LaneBetween(TrafficNode? from, TrafficNode? to) =>
        from.Exists() && to.Exists() && from.Lanes.Count > 0 ? from.Lanes[^1].paths.Find(path => path.ConnectedTrafficNode == to) : null;
}
