namespace Streethaul.Sim.Pedestrians;

/// <summary>Notices when pedestrians without a chosen route reach their node.</summary>
[RunsIn<SimulationGroup>]
public sealed class ReachDestinationSystem : ReachTestSystem
{
    protected override Query Choose(Query walkers) => walkers.Off<ProcessEnterDefaultNodeTag>().None<CustomReachTargetTag>();

    protected override bool IsOnlyPassed(Entity node) => IsPlain(node);
}
