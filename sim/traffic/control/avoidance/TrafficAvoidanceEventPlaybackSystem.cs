namespace Streethaul.Sim.Traffic;

/// <summary>
/// Sends cars to points off their path, calls them back, and makes them change lanes. Jobs can't add or remove components, so they add
/// events here, and this system carries them out at the start of the next frame.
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

        /// <summary>
        /// Whether the system that sent the car also removes the destination. If not, it is removed when the car has passed it.
        /// </summary>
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
        var commands = GetCommandBuffer();
        foreach (ref var request in events)
            if (Entities.Has<TrafficTag>(request.Entity))
                Play(request, commands);
        events.Clear();
    }

    void Play(in AvoidanceEventData request, EntityCommandBuffer commands)
    {
        switch (request.EventType)
        {
            case EventType.RemoveComponent:
                commands.Remove<TrafficCustomDestinationComponent>(request.Entity);
                break;
            case EventType.ChangeLane when Entities.Has<TrafficChangeLaneComponent>(request.Entity):
                Entities.Write<TrafficChangeLaneComponent>(request.Entity).ForceLaneIndex = request.CustomValue;
                break;
            case EventType.Avoidance:
                commands.Add(request.Entity, new TrafficCustomDestinationComponent
                {
                    Destination = request.Destination,
                    AchieveDistance = request.AchieveDistance,
                    CustomDuration = request.CustomDuration,
                    Flags = (request.CustomProcess ? DestinationStateFlags.CustomProcess : 0)
                        | (request.ReverseMovement ? DestinationStateFlags.ReverseMovement : 0),
                    VehicleBoundsPoint = request.VehicleBoundsPoint,
                });
                break;
        }
    }
}
