/*
 * Compares the state each lamp frame shows with that of the light handler it belongs to, and turns
 * on LightHandlerStateUpdateTag where they differ; WorldLightSwitchSystem then switches the lamps,
 * stores the new state and turns the tag off again.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Marks the lamp frames whose light has changed. Only for lamps that are entities.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
[RunsAfter<LightHandlerSwitchSystem>]
public sealed class WorldLightListenerSystem : EntitySystem, IChunkJob
{
    Query frames = null!;

    protected override void OnCreate()
    {
        // Frames that are already marked are left out, since their mark only waits to be handled.
        frames = Entities.Query()
            .All<LightFrameHandlerEntityComponent, LightFrameHandlerStateComponent>()
            .Off<LightHandlerStateUpdateTag>();
        RunsOnlyWith(frames);
    }

    protected override void OnUpdate() => frames.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var handlers = chunk.Read<LightFrameHandlerEntityComponent>();
        var shown = chunk.Read<LightFrameHandlerStateComponent>();
        var changed = chunk.Enabled<LightHandlerStateUpdateTag>();
        // A frame whose handler entity can't be read stays unmarked.
        foreach (var i in chunk)
            if (Entities.TryRead(handlers[i].RelatedEntityHandler, out LightHandlerComponent handler)
                && handler.State != shown[i].CurrentLightState)
                changed[i] = true;
    }
}
