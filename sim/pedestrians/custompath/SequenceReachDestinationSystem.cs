namespace Streethaul.Sim.Pedestrians;

/// <summary>A node to which somebody still has to walk, in the order of his way.</summary>
public record struct NodeSequenceElement(Entity Entity);

/// <summary>For those who follow a way that was chosen for them.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class SequenceReachDestinationSystem : ReachTestSystem
{
    protected override Query Choose(Query walkers) => walkers.All<CustomReachTargetTag, DynamicBuffer<NodeSequenceElement>>();
}
