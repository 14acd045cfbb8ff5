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
            plan.Create<ProcessEnterParkingNodeSystem, TrafficProcessNodeGroup>();
            plan.Create<EnterParkingCarSystem, MainThreadEventGroup>();
        }
        // People board buses also where no car parks.
        if (plan.Settings.TrafficParkingSupport || plan.Settings.TrafficPublicSupport) plan.Create<ProcessTrafficEntryNodeSystem, MainThreadEventGroup>();
        if (!plan.Settings.TrafficPublicSupport) return;
        plan.Create<ProcessTrafficStationNodeSystem, MainThreadEventGroup>();
        plan.Create<QueueWaitSystem, MainThreadEventGroup>();
        plan.Create<CleanQueueWaitSystem, CleanupGroup>();
        plan.Create<TrafficPublicExitPedestrianSystem, MainThreadEventGroup>();
    }
}
