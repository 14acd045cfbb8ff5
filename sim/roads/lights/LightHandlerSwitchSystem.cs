namespace Streethaul.Sim.Roads;

/// <summary>Switches each light handler to its next state when the current one ends.</summary>
[RunsIn<SimulationGroup>]
public sealed class LightHandlerSwitchSystem : EntitySystem, IChunkJob
{
    Query handlers = null!;
    float now;

    protected override void OnCreate()
    {
        handlers = Entities.Query().All<LightHandlerComponent, DynamicBuffer<LightHandlerStateElement>>()
            .Present<LightHandlerStateUpdateTag>().None<LightHandlerInitTag>().None<LightHandlerOverrideStateTag>();
        RunsOnlyWith(handlers);
    }

    protected override void OnUpdate()
    {
        now = (float)World.Time.ElapsedTime;
        handlers.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var handlers = chunk.Write<LightHandlerComponent>();
        var cycles = chunk.Read<DynamicBuffer<LightHandlerStateElement>>();
        var changed = chunk.Enabled<LightHandlerStateUpdateTag>();
        foreach (var i in chunk)
            if (handlers[i].NextSwitchTime <= now && Step(ref handlers[i], cycles[i]))
                changed[i] = true;
    }

    /// <summary>
    /// The next state starts when the last one should have ended, so that late frames don't shift the cycle. A cycle without any duration
    /// never changes.
    /// </summary>
    static bool Step(ref LightHandlerComponent handler, DynamicBuffer<LightHandlerStateElement> cycle)
    {
        for (var steps = 1; steps <= cycle.Length; steps++)
        {
            var index = (handler.StateIndex + steps) % cycle.Length;
            if (cycle[index].Duration == 0)
                continue;
            handler.StateIndex = index;
            handler.State = cycle[index].LightState;
            handler.NextSwitchTime += cycle[index].Duration;
            return true;
        }
        return false;
    }
}
