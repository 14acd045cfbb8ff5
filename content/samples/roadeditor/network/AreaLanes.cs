/*
 * Holds the four lane choices of a traffic area in plain fields, so that AreasPart can write and
 * read them as settings. Values are copied from an area by Of and put back by ApplyTo.
 */
using Streethaul.Sim.Traffic;
using static Streethaul.Sim.Traffic.TrafficAreaAuthoring;

namespace Streethaul.Content.Samples;

/// <summary>The lanes on which cars enter an area, queue, drive inside, and leave it.</summary>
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

    /// <summary>
    /// Overwrites all four places on the area, so a field that was never set replaces the area's
    /// value with its default.
    /// </summary>
    public void ApplyTo(TrafficAreaAuthoring area)
    {
        area.SetNodePlace(TrafficAreaNodeType.Default, Inside);
        area.SetNodePlace(TrafficAreaNodeType.Enter, WayIn);
        area.SetNodePlace(TrafficAreaNodeType.Queue, Queue);
        area.SetNodePlace(TrafficAreaNodeType.Exit, WayOut);
    }
}
