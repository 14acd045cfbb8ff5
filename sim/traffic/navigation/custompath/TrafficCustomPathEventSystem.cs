using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Traffic;

/// <summary>Handles requests to send vehicles to a destination.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
[RunsAfter<TrafficCustomPathStructuralSystem>]
public sealed class TrafficCustomPathEventSystem : EntitySystem
{
    public sealed class Singleton : PathRequests;

    readonly Singleton requests = new();

    protected override void OnCreate()
    {
        Entities.Add(Entities.Create(), requests);
        RunsOnlyWith<TrafficPathAgentConfigReference>();
    }

    protected override void OnUpdate()
    {
        if (!requests.IsEmpty)
            requests.Serve(Entities, Entities.Singleton<TrafficPathAgentConfigReference>().Config, SetTarget, Search);
    }

    // The route of a vehicle without a PathRequest is found by other code, which waits until the vehicle's status changes.

    void SetTarget(Entity vehicle, Entity node, Vector3 destination)
    {
        if (Entities.Has<TrafficPathfindingSystem.PathRequest>(vehicle))
            Entities.Write<TrafficPathfindingSystem.PathRequest>(vehicle) = new() { TargetNode = node, Destination = destination };
    }

    void Search(Entity vehicle)
    {
        // Vehicles without the second component are led by their line or by the player.
        if (!Entities.Has<TrafficPathfindingSystem.PathRequest>(vehicle) || !Entities.Has<TrafficDefaultTag>(vehicle))
            return;
        Entities.SetEnabled<TrafficPathfindingSystem.PathRequest>(vehicle, true);
        Entities.SetEnabled<TrafficDefaultTag>(vehicle, false);
        Entities.SetEnabled<TrafficFixedRouteTag>(vehicle, true);
    }
}
