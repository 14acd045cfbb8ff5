using Streethaul.Sim.Samples.Level;

namespace Streethaul.Sim.Samples;

/// <summary>Detects when the player enters a trigger, and when he leaves it.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsTriggerGroup>]
[RunsAfter<StatefulTriggerEventSystem>]
public sealed class PlayerEnterTriggerSystem : EntitySystem
{
    readonly List<StatefulTriggerEvent> currentEvents = [];
    Query players = null!;
    IPlayerEntityTriggerProccesor entityTriggerProccesor = null!;
    bool isInside;

    public void Initialize(IPlayerEntityTriggerProccesor entityTriggerProccesor)
    {
        this.entityTriggerProccesor = entityTriggerProccesor;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        World.CreateAndAddSystemManaged<StatefulTriggerEventSystem>(ignoreDuplicate: true);
        players = Entities.Query().All<DynamicBuffer<StatefulTriggerEvent>, PlayerPhysicsShapeComponent>();
        RunsOnlyWith<PlayerPhysicsShapeComponent>();
        Enabled = false;
    }

    /// <summary>Called when the player has got into a car. Triggers ignore cars, so the player counts as having left.</summary>
    protected override void OnStopRunning()
    {
        if (isInside)
            Leave();
    }

    protected override void OnUpdate()
    {
        if (isInside && players.IsEmpty)
            Leave();
        foreach (var player in players.ToArray())
        {
            // The events are copied, because a trigger's action may create or remove entities.
            currentEvents.Clear();
            foreach (var triggerEvent in Entities.Buffer<StatefulTriggerEvent>(player))
                currentEvents.Add(triggerEvent);
            foreach (var triggerEvent in currentEvents)
                Process(triggerEvent, triggerEvent.GetOtherEntity(player));
        }
    }

    void Process(StatefulTriggerEvent triggerEvent, Entity trigger)
    {
        if (!Entities.Has<TriggerComponent>(trigger))
            return;
        if (triggerEvent.State == StatefulEventState.Exit)
            Leave();
        if (triggerEvent.State != StatefulEventState.Enter)
            return;
        isInside = true;
        entityTriggerProccesor.ProcessTrigger(trigger);
    }

    void Leave()
    {
        isInside = false;
        entityTriggerProccesor.ProcessExitTrigger();
    }
}
