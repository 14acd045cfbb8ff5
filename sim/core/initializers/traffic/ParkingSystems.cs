using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim;

/// <summary>Parking, and nodes that a car holds while it stands there.</summary>
static class ParkingSystems
{
    const int UsualLinkedNodes = 1 << (int)TrafficNodeType.Parking | 1 << (int)TrafficNodeType.TrafficPublicStop;

    public static void Create(TrafficPlan plan)
    {
        bool alignsAtNodes = DefaultWorldUtils.TryToGetConfig(out TrafficParkingConfigReference parking, logException: true) && parking.Config.AligmentAtNode;
        if (plan.Settings.TrafficParkingSupport)
        {
            plan.Create<CarIgnitionStateSystem, MainThreadEventGroup>();
            plan.Create<TrafficIdleAtParkingNodeSystem, MainThreadEventGroup>();
            plan.Create<TrafficAreaCleanSystem, CleanupGroup>();
            if (!plan.Settings.HasPedestrian && parking.Config?.ParkingIdleType == ParkingIdleType.TempIdleAndStart)
                plan.Create<EnterParkingCarSystem, MainThreadEventGroup>();
        }
        else
            DefaultWorldUtils.SwitchActiveManagedSystem<TrafficAreaSimulationGroup>(plan.World, false);
        if (plan.Settings.TrafficParkingSupport || plan.Settings.TrafficPublicSupport || HasOtherLinkedNodes()) CreateLinkedNodes(plan);
        // Stops align vehicles too.
        if (alignsAtNodes && (plan.Settings.TrafficParkingSupport || plan.Settings.TrafficPublicSupport))
            plan.Create<TrafficAlignmentAtNodeSystem, TrafficFixedUpdateGroup>();
        if (plan.Settings.RailMovementSupport)
        {
            plan.Create<RailSimpleMovementSystem, TrafficFixedUpdateGroup>();
            plan.Create<RailSimplePhysicsMovementSystem, TrafficFixedUpdateGroup>();
        }
        if (!alignsAtNodes && !plan.Settings.RailMovementSupport) return;
        plan.Create<TrafficEnableCustomMovementStateSystem, MainThreadEventGroup>();
        plan.Create<TrafficDisableCustomMovementStateSystem, MainThreadEventGroup>();
    }

    static void CreateLinkedNodes(TrafficPlan plan)
    {
        plan.Create<TrafficCleanLinkedNodeSystem, CleanupGroup>();
        plan.Create<TrafficProcessEntereredTriggerTrafficNodeSystem, TrafficProcessNodeGroup>();
        plan.Create<TrafficEnteringLinkedNodeEventSystem, TrafficProcessNodeGroup>();
    }

    static bool HasOtherLinkedNodes() =>
        DefaultWorldUtils.TryToGetConfig(out TrafficRoadConfigReference roads, logException: true) && roads.Config.LinkedNodeFlags != UsualLinkedNodes;
}
