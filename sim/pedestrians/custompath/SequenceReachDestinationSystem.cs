using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>A node to which somebody still has to walk, in the order of his way.</summary>
public record struct NodeSequenceElement(Entity Entity);

/// <summary>As <see cref="ReachDestinationSystem"/>, for those who follow a way that was chosen for them.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class SequenceReachDestinationSystem : EntitySystem, IChunkJob
{
    Query walkers = null!;
    DestinationConfig config = null!;

    protected override void OnCreate()
    {
        walkers = Entities.Query().All<HasTargetTag, CustomReachTargetTag, DestinationComponent, DynamicBuffer<NodeSequenceElement>>()
            .Present<LocalToWorld, DestinationDistanceComponent>().Off<IdleTag, ReachTargetTag>();
        RunsOnlyWith(walkers);
    }

    protected override void OnUpdate()
    {
        config = Entities.Singleton<DestinationConfigReference>().Config;
        walkers.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var destinations = chunk.Read<DestinationComponent>();
        var places = chunk.Read<LocalToWorld>();
        var distances = chunk.Write<DestinationDistanceComponent>();
        var hasReached = chunk.Enabled<ReachTargetTag>();
        foreach (int i in chunk)
            if (ReachDestinationSystem.HasReached(config, destinations[i], places[i].Position, ref distances[i])) hasReached[i] = true;
    }
}
