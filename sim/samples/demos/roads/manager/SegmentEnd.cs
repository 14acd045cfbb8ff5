using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>A node at the end of a road in a placed road piece.</summary>
sealed class SegmentEnd(TrafficNode node, TrafficLightCrossroad crossroad) : IRoadEnd
{
    public TrafficNode Node => node;
    public TrafficLightCrossroad Crossroad => crossroad;
    public int CrosswalkIndex { get; set; } = -1;
    public bool InverseCrosswalk { get; set; }
    public bool IsOneWay => node.IsOneWay;
    public int GetLaneCount(bool external) => node.GetLaneCount(external);
}
