namespace Streethaul.Sim.Roads;

/// <summary>Calculates the state of new light handlers from the world's time, so that all lights of a junction fit together.</summary>
[RunsIn<PreEarlyJobGroup>]
public sealed class LightStartSyncTimeSystem : EntitySystem
{
    Query newHandlers = null!;

    protected override void OnCreate()
    {
        newHandlers = Entities.Query().All<LightHandlerComponent, LightHandlerInitTag, DynamicBuffer<LightHandlerStateElement>>()
            .Present<LightHandlerStateUpdateTag>().None<LightHandlerOverrideStateTag>();
        RunsOnlyWith(newHandlers);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in newHandlers)
        {
            var handlers = chunk.Write<LightHandlerComponent>();
            var cycles = chunk.Read<DynamicBuffer<LightHandlerStateElement>>();
            var waiting = chunk.Enabled<LightHandlerInitTag>();
            var changed = chunk.Enabled<LightHandlerStateUpdateTag>();
            foreach (var i in chunk)
            {
                if (SetStateAt(ref handlers[i], cycles[i], now))
                    changed[i] = true;
                waiting[i] = false;
            }
        }
    }

    /// <summary>Returns false if no step covers this time. Then the handler switches to its next state in the same frame.</summary>
    static bool SetStateAt(ref LightHandlerComponent handler, DynamicBuffer<LightHandlerStateElement> cycle, float now)
    {
        handler.NextSwitchTime = now;
        var phase = now % handler.CycleDuration;
        var end = 0f;
        for (var i = 0; i < cycle.Length; i++)
        {
            end += cycle[i].Duration;
            if (!(phase < end))
                continue;
            handler.NextSwitchTime = now + (end - phase);
            handler.StateIndex = i;
            handler.State = cycle[i].LightState;
            return true;
        }
        return false;
    }
}
