using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Takes requests to send pedestrians somewhere.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
[RunsAfter<PedestrianCustomPathStructuralSystem>]
public sealed class PedestrianCustomPathEventSystem : EntitySystem
{
    public enum EventType
    {
        FindPath = 0,
        RecalculatePath = 1,
        StartPath = 2,
    }

    public readonly record struct EventData(Entity Entity, EventType Type, Entity TargetEntity = default);

    public struct Singleton
    {
        public PacedRequests<EventData> eventQueue;

        public readonly void FindPath(Entity pedestrian, Entity targetNode) => eventQueue.Add(new(pedestrian, EventType.FindPath, targetNode));
        public readonly void RecalculatePath(Entity pedestrian) => eventQueue.Add(new(pedestrian, EventType.RecalculatePath));
        public readonly void StartPath(Entity pedestrian) => eventQueue.Add(new(pedestrian, EventType.StartPath));
    }

    readonly PacedRequests<EventData> eventQueue = new();

    protected override void OnCreate()
    {
        Entities.Add(Entities.Create(), new Singleton { eventQueue = eventQueue });
        RunsOnlyWith<PedestrianPathAgentConfigReference>();
    }

    protected override void OnUpdate() => eventQueue.Serve(Entities.Singleton<PedestrianPathAgentConfigReference>().Config.AgentCount, Serve);

    /// <summary>False if there was nothing to do.</summary>
    bool Serve(EventData request)
    {
        Entity pedestrian = request.Entity;
        if (!Entities.Has<PathAgentComponent>(pedestrian)) return false;
        switch (request.Type)
        {
            case EventType.FindPath:
                Entities.Write<PedestrianPathfindingSystem.PathRequest>(pedestrian).TargetNode = request.TargetEntity;
                Search(pedestrian);
                return true;
            case EventType.RecalculatePath:
                if (Entities.Read<PathAgentComponent>(pedestrian).Status == PathStatus.Complete) return false;
                Search(pedestrian);
                return true;
            default:
                Entities.Write<PathAgentComponent>(pedestrian).Status = PathStatus.OnTheWay;
                Entities.SetEnabled<PathAgentUpdateState>(pedestrian, true);
                return true;
        }
    }

    void Search(Entity pedestrian)
    {
        Entities.Write<PathAgentComponent>(pedestrian).Status = PathStatus.WaitingForPath;
        Entities.SetEnabled<PedestrianPathfindingSystem.PathRequest>(pedestrian, true);
        Entities.SetEnabled<CustomReachTargetTag>(pedestrian, true);
    }
}

[CreatedOnRequest]
[RunsIn<BeforeDestroyGroup>]
public sealed class PedestrianCustomPathEventInvokerSystem : PathStatusInvokerSystem<CustomReachTargetTag>;
