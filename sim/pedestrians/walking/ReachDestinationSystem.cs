using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>For those who find their way from node to node.</summary>
[RunsIn<SimulationGroup>]
public sealed class ReachDestinationSystem : ReachTestSystem
{
    protected override Query Choose(Query walkers) => walkers.Off<ProcessEnterDefaultNodeTag>().None<CustomReachTargetTag>();

    protected override bool IsOnlyPassed(Entity node) =>
        Entities.TryRead(node, out NodeSettingsComponent settings) && settings.NodeType == PedestrianNodeType.Default;
}
