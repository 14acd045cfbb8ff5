namespace Streethaul.Sim.Pedestrians;

/// <summary>Clears <see cref="IdleTag"/> when pedestrians no longer stand.</summary>
[RunsIn<PreEarlyJobGroup>]
[RunsAfter<PedestrianStateSystem>]
public sealed class IdleSystem : EntitySystem, IChunkJob
{
    Query people = null!;
    ActionState idleStates;

    protected override void OnCreate()
    {
        people = Entities.Query().All<IdleTag, StateComponent, NextStateComponent>().Off<CrosswalkIdleTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        idleStates = Entities.Singleton<CommonStateData>().IdleStates;
        people.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        if (chunk.Has<IdleTimeComponent>())
            return;
        var states = chunk.Read<StateComponent>();
        var requests = chunk.Read<NextStateComponent>();
        var isIdle = chunk.Enabled<IdleTag>();
        foreach (var i in chunk)
            if (!StandsIdle(states[i], requests[i]))
                isIdle[i] = false;
    }

    bool StandsIdle(in StateComponent state, in NextStateComponent next) =>
        !state.Flees() && ((state.ActionState | next.NextActionState) & idleStates) != 0;
}
