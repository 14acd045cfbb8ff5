using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Traffic;

/// <summary>Takes requests to send vehicles somewhere.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
[RunsAfter<TrafficCustomPathStructuralSystem>]
public sealed class TrafficCustomPathEventSystem : EntitySystem
{
    public enum EventType
    {
        FindPath = 0,
        RecalculatePath = 1,
        StartPath = 2,
    }

    public readonly record struct EventData(Entity Entity, EventType Type, Entity TargetEntity = default, Vector3 Destination = default);

    public struct Singleton
    {
        public PacedRequests<EventData> eventQueue;

        public readonly void FindPath(Entity vehicle, Entity targetNode, Vector3 destination = default) =>
            eventQueue.Add(new(vehicle, EventType.FindPath, targetNode, destination));

        public readonly void RecalculatePath(Entity vehicle) => eventQueue.Add(new(vehicle, EventType.RecalculatePath));
        public readonly void StartPath(Entity vehicle) => eventQueue.Add(new(vehicle, EventType.StartPath));
    }

    readonly PacedRequests<EventData> eventQueue = new();

    protected override void OnCreate()
    {
        Entities.Add(Entities.Create(), new Singleton { eventQueue = eventQueue });
        RunsOnlyWith<TrafficPathAgentConfigReference>();
    }

    protected override void OnUpdate() => eventQueue.Serve(Entities.Singleton<TrafficPathAgentConfigReference>().Config.AgentCount, Serve);

    /// <summary>False if there was nothing to do.</summary>
    bool Serve(EventData request)
    {
        Entity vehicle = request.Entity;
        if (!Entities.Has<PathAgentComponent>(vehicle)) return false;
        switch (request.Type)
        {
            case EventType.FindPath:
                Entities.Write<TrafficPathfindingSystem.PathRequest>(vehicle) = new() { TargetNode = request.TargetEntity, Destination = request.Destination };
                Search(vehicle);
                return true;
            case EventType.RecalculatePath:
                if (Entities.Read<PathAgentComponent>(vehicle).Status == PathStatus.Complete) return false;
                Search(vehicle);
                return true;
            default:
                Entities.Write<PathAgentComponent>(vehicle).Status = PathStatus.OnTheWay;
                Entities.SetEnabled<PathAgentUpdateState>(vehicle, true);
                return true;
        }
    }

    void Search(Entity vehicle)
    {
        Entities.Write<PathAgentComponent>(vehicle).Status = PathStatus.WaitingForPath;
        Entities.SetEnabled<TrafficPathfindingSystem.PathRequest>(vehicle, true);
        Entities.SetEnabled<TrafficDefaultTag>(vehicle, false);
        Entities.SetEnabled<TrafficFixedRouteTag>(vehicle, true);
    }
}
