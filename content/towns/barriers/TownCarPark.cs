using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>
/// Sets the rules of a dead-end road with parking places: only one car at a time drives there. The others queue before its barrier, or wait
/// in their places and leave in the order in which they came.
/// </summary>
static class TownCarPark
{
    const int LongestQueue = 3;

    /// <summary>Metres of road before the car park, on which a car waits for the barrier to open.</summary>
    public const float QueueLength = 14;

    /// <summary>Distance in metres from the middle of a waiting car to the barrier in front of it.</summary>
    const float BarrierDistance = 3.5f;

    public static void SetUp(RoadSegmentCreator park, RoadParent roads, TownBarriers barriers)
    {
        var gate = park.createdTrafficNodes[0];
        var queueEnd = gate.TryToGetConnectedExternalNode()!; // a town in which no road leads here can't be finished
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
        barriers.Add(gate, BarrierDistance);

        KeepOutLongVehicles(roads, [queueStart.TryToGetConnectedExternalNode(), queueStart, queueEnd, .. park.createdTrafficNodes.Take(2)]);
    }

    /// <summary>Closes the car park to long vehicles, which couldn't turn round at the dead end.</summary>
    static void KeepOutLongVehicles(RoadParent roads, TrafficNode?[] nodes)
    {
        foreach (var path in roads.Object.GetInChildren<Path>())
            if (path.TrafficGroupMask.TrafficMaskGroup == TrafficGroupMask.MaskType.Default && nodes.Contains(path.ConnectedTrafficNode))
                path.TrafficGroupMask = TownParking.GroupsThatPark;
    }
}
