/*
 * Passes queued path requests on to the route search. The queue is a singleton that
 * PedestrianCustomPathService fetches, and OnUpdate serves it with two callbacks: SetTarget stores
 * the node, and Search enables the PathRequest that PedestrianPathfindingSystem picks up. It runs
 * after the structural system, so components added there are already present.
 */
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Receives requests to send pedestrians to a node.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
[RunsAfter<PedestrianCustomPathStructuralSystem>]
public sealed class PedestrianCustomPathEventSystem : EntitySystem
{
    public sealed class Singleton : PathRequests;

    readonly Singleton requests = new();

    protected override void OnCreate()
    {
        Entities.Add(Entities.Create(), requests);
        RunsOnlyWith<PedestrianPathAgentConfigReference>();
    }

    protected override void OnUpdate()
    {
        if (!requests.IsEmpty)
            requests.Serve(Entities, Entities.Singleton<PedestrianPathAgentConfigReference>().Config, SetTarget, Search);
    }

    // Pedestrians without a PathRequest are skipped: game code finds their routes when their status changes.

    void SetTarget(Entity pedestrian, Entity node, Vector3 _)
    {
        if (Entities.Has<PedestrianPathfindingSystem.PathRequest>(pedestrian))
            Entities.Write<PedestrianPathfindingSystem.PathRequest>(pedestrian).TargetNode = node;
    }

    void Search(Entity pedestrian)
    {
        if (!Entities.Has<PedestrianPathfindingSystem.PathRequest>(pedestrian))
            return;
        // Recorded as a command, so his leader hears of the new destination when the buffer is
        // played back, not during this loop.
        World.GetOrCreate<BeginSimulation>().Commands.Run(pedestrian, Leader.TellNewDestination);
        Entities.SetEnabled<PedestrianPathfindingSystem.PathRequest>(pedestrian, true);
        // PedestrianPathfindingAchieveSystem reports the end of a route just for pedestrians with
        // this tag enabled.
        Entities.SetEnabled<CustomReachTargetTag>(pedestrian, true);
    }
}

[CreatedOnRequest]
[RunsIn<BeforeDestroyGroup>]
public sealed class PedestrianCustomPathEventInvokerSystem : PathStatusInvokerSystem<CustomReachTargetTag>;
