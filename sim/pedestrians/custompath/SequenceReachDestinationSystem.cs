namespace Streethaul.Sim.Pedestrians;

/// <summary>A node that the pedestrian still has to visit. The buffer is in the order of his route.</summary>
public record struct NodeSequenceElement(Entity Entity);

/// <summary>Notices when pedestrians who follow a chosen route reach their node.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class SequenceReachDestinationSystem : ReachTestSystem
{
    protected override Query Choose(Query walkers) => walkers.All<CustomReachTargetTag, DynamicBuffer<NodeSequenceElement>>();
}
