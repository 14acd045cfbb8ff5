using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems by which cars change to a neighbouring lane.</summary>
static class LaneChangeSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (!plan.Settings.ChangeLaneSupport)
            return;
        plan.Create<TrafficChangeLaneReachSystem>();
        plan.Create<TrafficWaitForChangeLaneEventSystem>();
        plan.Create<TrafficChangeLaneSystem>();
        plan.Create<TrafficChangeLaneTargetSystem>();
    }
}
