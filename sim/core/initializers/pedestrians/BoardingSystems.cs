using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems by which pedestrians get into and out of cars, buses and trams.</summary>
static class BoardingSystems
{
    public static void Create(PedestrianPlan plan)
    {
        if (plan.Settings.TrafficParkingSupport)
        {
            plan.Create<ProcessEnterParkingNodeSystem>();
            plan.Create<EnterParkingCarSystem>();
        }
        // Pedestrians also board buses in cities without parking.
        if (plan.Settings.TrafficParkingSupport || plan.Settings.TrafficPublicSupport)
            plan.Create<ProcessTrafficEntryNodeSystem>();
        if (!plan.Settings.TrafficPublicSupport)
            return;
        plan.Create<ProcessTrafficStationNodeSystem>();
        plan.Create<QueueWaitSystem>();
        plan.Create<CleanQueueWaitSystem>();
        plan.Create<TrafficPublicExitPedestrianSystem>();
    }
}
