using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>How cars move to the lane beside theirs.</summary>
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
