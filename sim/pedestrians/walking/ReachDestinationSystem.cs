using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Notices who has reached the point to which he walks. What follows is up to others, in the next frame.</summary>
[RunsIn<SimulationGroup>]
public sealed class ReachDestinationSystem : EntitySystem, IChunkJob
{
    Query walkers = null!;
    DestinationConfig config = null!;

    protected override void OnCreate()
    {
        walkers = Entities.Query().All<HasTargetTag, DestinationComponent>().Present<LocalToWorld, DestinationDistanceComponent>()
            .Off<IdleTag, ReachTargetTag>().Off<ProcessEnterDefaultNodeTag>().None<CustomReachTargetTag>();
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
        var needsNextNode = chunk.Enabled<ProcessEnterDefaultNodeTag>();
        foreach (int i in chunk)
        {
            ref readonly var destination = ref destinations[i];
            float distance = distances[i].DestinationDistanceSQ = Vector3.DistanceSquared(places[i].Position, destination.Value);
            float limit = destination.CustomAchieveDistanceSQ == 0 ? config.AchieveDistanceSQ : destination.CustomAchieveDistanceSQ;
            if (distance >= limit) continue;
            if (IsDefault(destination.DestinationNode)) needsNextNode[i] = true;
            else hasReached[i] = true;
        }
    }

    bool IsDefault(Entity node) => Entities.TryRead(node, out NodeSettingsComponent settings) && settings.NodeType == PedestrianNodeType.Default;
}
