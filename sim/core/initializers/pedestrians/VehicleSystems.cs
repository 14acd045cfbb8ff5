using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>How people get into cars, buses and trams, and out of them.</summary>
static class VehicleSystems
{
    public static void Create(PedestrianPlan plan)
    {
        if (plan.Settings.TrafficParkingSupport)
        {
            plan.Create<ProcessEnterParkingNodeSystem>();
            plan.Create<EnterParkingCarSystem>();
        }
        // People board buses also where no car parks.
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
