using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>
/// Rules for a blind road with parking places: only one car at a time drives there. Others queue
/// before its bar, or wait in their places, which they leave in the order in which they came.
/// </summary>
static class TownCarPark
{
    const int LongestQueue = 3;

    /// <summary>Metres of road before the car park, where there is room for the others when one waits at the bar.</summary>
    public const float QueueLength = 14;

    /// <summary>Metres from the middle of a car that waits to the bar before it.</summary>
    const float BarDistance = 3.5f;

    public static void Guard(RoadSegmentCreator park, RoadParent roads, TownBarriers barriers)
    {
        var gate = park.createdTrafficNodes[0];
        var queueEnd = gate.TryToGetConnectedExternalNode() ?? throw new InvalidOperationException("No road leads to the car park.");
        var queueStart = queueEnd.Object.GetInParents<RoadSegmentCreator>()!.createdTrafficNodes.Single(node => node != queueEnd);
        park.Object.Add<TrafficAreaAuthoring>(area =>
        {
            area.MaxQueueCount = LongestQueue;
            area.AllowDuplicateNodes = true; // cars come in and go out at the gate
            area.AddNode(queueStart, TrafficAreaNodeType.Enter);
            area.AddNode(gate, TrafficAreaNodeType.Queue);
            area.AddNode(gate, TrafficAreaNodeType.Exit);
            area.SetNodePlace(TrafficAreaNodeType.Exit, TrafficAreaAuthoring.NodePlaceType.ForceLeftLane);
            foreach (var place in park.Object.GetInChildren<TrafficNode>().Where(node => node.TrafficNodeType == TrafficNodeType.Parking))
                area.AddNode(place, TrafficAreaNodeType.Default);
        });
        barriers.Add(gate, BarDistance);

        KeepOutLongVehicles(roads, [queueStart.TryToGetConnectedExternalNode(), queueStart, queueEnd, .. park.createdTrafficNodes.Take(2)]);
    }

    /// <summary>At the blind end they couldn't turn round.</summary>
    static void KeepOutLongVehicles(RoadParent roads, TrafficNode?[] nodes)
    {
        foreach (var path in roads.Object.GetInChildren<Path>())
            if (path.TrafficGroupMask.TrafficMaskGroup == TrafficGroupMask.MaskType.Default && nodes.Contains(path.ConnectedTrafficNode))
                path.TrafficGroupMask = TownParking.WhoParks;
    }
}
