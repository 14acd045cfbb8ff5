using System.Collections.Concurrent;

namespace Streethaul.Sim.Traffic;

/// <summary>Takes requests to send vehicles somewhere. When many come at once it lets a few frames pass between one load of searches and the next.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
[RunsAfter<TrafficCustomPathStructuralSystem>]
public sealed class TrafficCustomPathEventSystem : EntitySystem
{
    const int MaxSkipped = 2;

    public enum EventType
    {
        FindPath = 0,
        RecalculatePath = 1,
        StartPath = 2,
    }

    public readonly record struct EventData(Entity Entity, EventType Type, Entity TargetEntity = default, Vector3 Destination = default);

    public struct Singleton
    {
        public ConcurrentQueue<EventData> eventQueue;

        public readonly void FindPath(Entity vehicle, Entity targetNode, Vector3 destination = default) =>
            eventQueue.Enqueue(new(vehicle, EventType.FindPath, targetNode, destination));

        public readonly void RecalculatePath(Entity vehicle) => eventQueue.Enqueue(new(vehicle, EventType.RecalculatePath));
        public readonly void StartPath(Entity vehicle) => eventQueue.Enqueue(new(vehicle, EventType.StartPath));
    }

    readonly ConcurrentQueue<EventData> eventQueue = new();
    int framesToSkip;

    protected override void OnCreate()
    {
        Entities.Add(Entities.Create(), new Singleton { eventQueue = eventQueue });
        RunsOnlyWith<TrafficPathAgentConfigReference>();
    }

    protected override void OnUpdate()
    {
        if (eventQueue.IsEmpty) return;
        if (framesToSkip > 0)
        {
            framesToSkip--;
            return;
        }
        int budget = Math.Max(1, Entities.Singleton<TrafficPathAgentConfigReference>().Config.AgentCount);
        while (budget > 0 && eventQueue.TryDequeue(out EventData request))
            if (Serve(request)) budget--;
        if (!eventQueue.IsEmpty) framesToSkip = MaxSkipped;
    }

    /// <summary>False if there was nothing to do.</summary>
    bool Serve(in EventData request)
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
