using Streethaul.Sim.Traffic;
using static Streethaul.Sim.Traffic.TrafficAreaAuthoring;

namespace Streethaul.Content.Samples;

/// <summary>On which lanes of its nodes an area begins, holds cars, and ends.</summary>
sealed class AreaLanes
{
    public NodePlaceType Inside, WayIn, Queue, WayOut;

    public static AreaLanes Of(TrafficAreaAuthoring area) => new()
    {
        Inside = area.GetNodePlace(TrafficAreaNodeType.Default),
        WayIn = area.GetNodePlace(TrafficAreaNodeType.Enter),
        Queue = area.GetNodePlace(TrafficAreaNodeType.Queue),
        WayOut = area.GetNodePlace(TrafficAreaNodeType.Exit),
    };

    public void ApplyTo(TrafficAreaAuthoring area)
    {
        area.SetNodePlace(TrafficAreaNodeType.Default, Inside);
        area.SetNodePlace(TrafficAreaNodeType.Enter, WayIn);
        area.SetNodePlace(TrafficAreaNodeType.Queue, Queue);
        area.SetNodePlace(TrafficAreaNodeType.Exit, WayOut);
    }
}
