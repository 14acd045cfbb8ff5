namespace Streethaul.Sim.Traffic;

/// <summary>
/// Sends cars to points off their path and calls them back. Jobs can't add or remove components, so they add events here,
/// and this system carries them out at the start of the next frame.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
public sealed class TrafficAvoidanceEventPlaybackSystem : BeginSimulationSystemBase
{
    public enum EventType
    {
        Avoidance = 0,
        ChangeLane = 1,
        RemoveComponent = 2,
    }

    public struct AvoidanceEventData
    {
        public Entity Entity;
        public Vector3 Destination;

        /// <summary>The system that sent the car removes the destination. Otherwise it is removed when the car has passed it.</summary>
        public bool CustomProcess;
        public bool ReverseMovement;

        /// <summary>Metres; 0 for the default.</summary>
        public float AchieveDistance;

        /// <summary>Seconds; 0 for the default, -1 for no limit.</summary>
        public float CustomDuration;
        public VehicleBoundsPoint VehicleBoundsPoint;
        public EventType EventType;

        /// <summary>The lane to change to.</summary>
        public int CustomValue;
    }

    /// <summary>Takes events from any thread.</summary>
    public struct Singleton
    {
        public ParallelList<AvoidanceEventData> EventQueue;

        public readonly void AddEvent(AvoidanceEventData avoidanceEventData) => EventQueue.Add(avoidanceEventData);

        public readonly void RemoveEventTag(Entity entity) =>
            EventQueue.Add(new AvoidanceEventData { Entity = entity, EventType = EventType.RemoveComponent });
    }

    readonly ParallelList<AvoidanceEventData> events = new();

    protected override void OnCreate()
    {
        base.OnCreate();
        Entities.Add(Entities.Create(), new Singleton { EventQueue = events });
    }

    protected override void OnUpdate()
    {
        if (events.Count == 0)
            return;
        EntityCommandBuffer commands = GetCommandBuffer();
        foreach (ref AvoidanceEventData wish in events)
            if (Entities.Has<TrafficTag>(wish.Entity))
                Play(wish, commands);
        events.Clear();
    }

    void Play(in AvoidanceEventData wish, EntityCommandBuffer commands)
    {
        switch (wish.EventType)
        {
            case EventType.RemoveComponent:
                commands.Remove<TrafficCustomDestinationComponent>(wish.Entity);
                break;
            case EventType.ChangeLane when Entities.Has<TrafficChangeLaneComponent>(wish.Entity):
                Entities.Write<TrafficChangeLaneComponent>(wish.Entity).ForceLaneIndex = wish.CustomValue;
                break;
            case EventType.Avoidance:
                commands.Add(wish.Entity, new TrafficCustomDestinationComponent
                {
                    Destination = wish.Destination,
                    AchieveDistance = wish.AchieveDistance,
                    CustomDuration = wish.CustomDuration,
                    Flags = (wish.CustomProcess ? DestinationStateFlags.CustomProcess : 0)
                        | (wish.ReverseMovement ? DestinationStateFlags.ReverseMovement : 0),
                    VehicleBoundsPoint = wish.VehicleBoundsPoint,
                });
                break;
        }
    }
}
