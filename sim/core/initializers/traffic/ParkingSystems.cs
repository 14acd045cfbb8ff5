using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Parking, and nodes that a car holds while it stands there.</summary>
static class ParkingSystems
{
    const int UsualLinkedNodes = 1 << (int)TrafficNodeType.Parking | 1 << (int)TrafficNodeType.TrafficPublicStop;

    public static void Create(TrafficPlan plan)
    {
        if (plan.Settings.TrafficParkingSupport || plan.Settings.TrafficPublicSupport || HasOtherLinkedNodes())
            plan.Create<TrafficCleanLinkedNodeSystem, CleanupGroup>();
        if (!plan.Settings.TrafficParkingSupport) DefaultWorldUtils.SwitchActiveManagedSystem<TrafficAreaSimulationGroup>(plan.World, false);
    }

    static bool HasOtherLinkedNodes() =>
        DefaultWorldUtils.TryToGetConfig(out TrafficRoadConfigReference roads, logException: true) && roads.Config.LinkedNodeFlags != UsualLinkedNodes;
}
