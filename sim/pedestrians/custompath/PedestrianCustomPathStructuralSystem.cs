using System.Collections.Concurrent;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Gives pedestrians what they need to follow a way of their own, and takes it from them again.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>(OrderFirst = true)]
public sealed class PedestrianCustomPathStructuralSystem : EntitySystem
{
    public enum EventType
    {
        AddComponents = 0,
        RemoveComponents = 1,

        /// <summary>For pedestrians who always carry the components: only lets them choose their way again.</summary>
        RemoveComponentsNoStructural = 2,
    }

    public readonly record struct EventData(Entity Entity, EventType Type);

    public struct Singleton
    {
        public ConcurrentQueue<EventData> eventQueue;

        public readonly void AddComponents(Entity pedestrian) => eventQueue.Enqueue(new(pedestrian, EventType.AddComponents));
        public readonly void RemoveComponents(Entity pedestrian) => eventQueue.Enqueue(new(pedestrian, EventType.RemoveComponents));
        public readonly void RemoveComponentsNonStructural(Entity pedestrian) => eventQueue.Enqueue(new(pedestrian, EventType.RemoveComponentsNoStructural));
    }

    readonly ConcurrentQueue<EventData> eventQueue = new();

    protected override void OnCreate() => Entities.Add(Entities.Create(), new Singleton { eventQueue = eventQueue });

    protected override void OnUpdate()
    {
        while (eventQueue.TryDequeue(out EventData request))
        {
            if (!Entities.Exists(request.Entity)) continue;
            switch (request.Type)
            {
                case EventType.AddComponents:
                    Add(Entities, request.Entity, follows: true);
                    break;
                case EventType.RemoveComponents:
                    Remove(request.Entity);
                    break;
                case EventType.RemoveComponentsNoStructural:
                    Entities.SetEnabled<CustomReachTargetTag>(request.Entity, false);
                    break;
            }
        }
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
        // He counts as arrived, and so gets a next node.
        Entities.SetEnabled<ReachTargetTag>(pedestrian, true);
    }
}
