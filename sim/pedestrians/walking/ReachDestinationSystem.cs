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
            if (!HasReached(config, destinations[i], places[i].Position, ref distances[i])) continue;
            if (IsDefault(destinations[i].DestinationNode)) needsNextNode[i] = true;
            else hasReached[i] = true;
        }
    }

    internal static bool HasReached(DestinationConfig config, in DestinationComponent destination, Vector3 position, ref DestinationDistanceComponent distance)
    {
        distance.DestinationDistanceSQ = Vector3.DistanceSquared(position, destination.Value);
        return distance.DestinationDistanceSQ < (destination.CustomAchieveDistanceSQ == 0 ? config.AchieveDistanceSQ : destination.CustomAchieveDistanceSQ);
    }

    bool IsDefault(Entity node) => Entities.TryRead(node, out NodeSettingsComponent settings) && settings.NodeType == PedestrianNodeType.Default;
}
