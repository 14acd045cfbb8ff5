/*
 * Combines the parking, public transport and rail settings, since several systems serve more than
 * one of them. Create handles parking first, then linked nodes, alignment and rails, and ends with
 * the custom movement states that alignment and rails share.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim;

/// <summary>Creates the systems for parking, and for nodes that a car reserves while it stands there.</summary>
static class ParkingSystems
{
    /// <summary>
    /// One bit for each node type. Types with the values 1 and 3, for example, would give 2 | 8 =
    /// 10.
    /// </summary>
    const int UsualLinkedNodes = 1 << (int)TrafficNodeType.Parking | 1 << (int)TrafficNodeType.TrafficPublicStop;

    public static void Create(TrafficPlan plan)
    {
        var alignsAtNodes = plan.World.TryToGetConfig(out TrafficParkingConfigReference parking, logException: true)
            && parking.Config.AligmentAtNode;
        if (plan.Settings.TrafficParkingSupport)
        {
            plan.Create<CarIgnitionStateSystem>();
            plan.Create<TrafficIdleAtParkingNodeSystem>();
            plan.Create<TrafficAreaCleanSystem>();
            // With pedestrians, BoardingSystems creates this system under the same parking
            // setting. The ?. lets a missing parking config simply fail the test.
            if (!plan.Settings.HasPedestrian && parking.Config?.ParkingIdleType == ParkingIdleType.TempIdleAndStart)
                plan.Create<EnterParkingCarSystem>();
        }
        else
            plan.World.SwitchActiveManagedSystem<TrafficAreaSimulationGroup>(false);
        if (plan.Settings.TrafficParkingSupport || plan.Settings.TrafficPublicSupport || HasOtherLinkedNodes(plan))
            CreateLinkedNodes(plan);
        // Buses are aligned at their stops too.
        if (alignsAtNodes && (plan.Settings.TrafficParkingSupport || plan.Settings.TrafficPublicSupport))
            plan.Create<TrafficAlignmentAtNodeSystem>();
        if (plan.Settings.RailMovementSupport)
        {
            plan.Create<RailSimpleMovementSystem>();
            plan.Create<RailSimplePhysicsMovementSystem>();
        }
        if (!alignsAtNodes && !plan.Settings.RailMovementSupport)
            return;
        plan.Create<TrafficEnableCustomMovementStateSystem>();
        plan.Create<TrafficDisableCustomMovementStateSystem>();
    }

    static void CreateLinkedNodes(TrafficPlan plan)
    {
        plan.Create<TrafficCleanLinkedNodeSystem>();
        plan.Create<TrafficProcessEntereredTriggerTrafficNodeSystem>();
        plan.Create<TrafficEnteringLinkedNodeEventSystem>();
    }

    /// <summary>
    /// Compares the whole mask, so any difference from the usual pair counts, even a missing bit:
    /// flags with only Parking set also give true.
    /// </summary>
    static bool HasOtherLinkedNodes(TrafficPlan plan) =>
        plan.World.TryToGetConfig(out TrafficRoadConfigReference roads, logException: true)
        && roads.Config.LinkedNodeFlags != UsualLinkedNodes;
}
