using Streethaul.Sim.Samples.Level;

namespace Streethaul.Sim.Samples;

/// <summary>Notices that the player comes to a place of the scene where something happens, and that he leaves it.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsTriggerGroup>]
[RunsAfter<StatefulTriggerEventSystem>]
public sealed class PlayerEnterTriggerSystem : EntitySystem
{
    readonly List<StatefulTriggerEvent> happened = [];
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

    /// <summary>He got into a car, which no place takes notice of.</summary>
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
            // What a trigger does may change who is there.
            happened.Clear();
            foreach (var one in Entities.Buffer<StatefulTriggerEvent>(player))
                happened.Add(one);
            foreach (var one in happened)
                Process(one, one.GetOtherEntity(player));
        }
    }

    void Process(StatefulTriggerEvent one, Entity trigger)
    {
        if (!Entities.Has<TriggerComponent>(trigger))
            return;
        if (one.State == StatefulEventState.Exit)
            Leave();
        if (one.State != StatefulEventState.Enter)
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
