using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Adds the components that a pedestrian needs to follow a custom route, and removes them again.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>(OrderFirst = true)]
public sealed class PedestrianCustomPathStructuralSystem : PathComponentSystem<PedestrianCustomPathStructuralSystem.Singleton>
{
    public sealed class Singleton : PathComponentRequests;

    protected override void Serve(Entity pedestrian, PathComponentRequests.EventType type)
    {
        if (type == PathComponentRequests.EventType.AddComponents)
            Add(Entities, pedestrian, follows: true);
        else if (type == PathComponentRequests.EventType.RemoveComponents)
            Remove(pedestrian);
        else
            Entities.SetEnabled<CustomReachTargetTag>(pedestrian, type == PathComponentRequests.EventType.AddComponentsNoStructural);
    }

    internal static void Add(EntityManager entities, Entity pedestrian, bool follows)
    {
        entities.Add<CustomReachTargetTag>(pedestrian);
        entities.SetEnabled<CustomReachTargetTag>(pedestrian, follows);
        entities.Add(pedestrian, new PathAgentComponent());
        entities.AddDisabled<PathAgentUpdateState>(pedestrian);
        entities.AddDisabled<PedestrianPathfindingSystem.PathRequest>(pedestrian);
        entities.Add<DynamicBuffer<NodeSequenceElement>>(pedestrian);
        entities.Buffer<NodeSequenceElement>(pedestrian).Clear();
    }

    void Remove(Entity pedestrian)
    {
        Entities.Remove<CustomReachTargetTag>(pedestrian);
        Entities.Remove<DynamicBuffer<NodeSequenceElement>>(pedestrian);
        Entities.Remove<PathAgentComponent>(pedestrian);
        Entities.Remove<PathAgentUpdateState>(pedestrian);
        Entities.Remove<PedestrianPathfindingSystem.PathRequest>(pedestrian);
        // A pedestrian at his node counts as arrived, so that he gets a next one. Others are still on the way to theirs. Whoever rests
        // there, or is about to get his next node, has arrived already, and would otherwise count as arrived at that one, too.
        if (Entities.IsEnabled<HasTargetTag>(pedestrian)
            && !Entities.IsEnabled<ProcessEnterDefaultNodeTag>(pedestrian)
            && IsAtNode(pedestrian))
            Entities.SetEnabled<ReachTargetTag>(pedestrian, true);
    }

    bool IsAtNode(Entity pedestrian)
    {
        var destination = Entities.Read<DestinationComponent>(pedestrian);
        var distanceSQ = Vector3.DistanceSquared(Entities.Read<LocalToWorld>(pedestrian).Position, destination.Value);
        return ReachTestSystem.IsReached(distanceSQ, destination, Entities.Singleton<DestinationConfigReference>().Config);
    }
}
