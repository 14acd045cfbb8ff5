using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Roads;

/// <summary>Switches the lamps of marked frames. A broken post stays dark, and keeps its mark until it is repaired.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
[RunsAfter<WorldLightListenerSystem>]
public sealed class WorldLightSwitchSystem : EntitySystem
{
    Query frames = null!;

    protected override void OnCreate()
    {
        frames = Entities.Query()
            .All<LightFrameHandlerEntityComponent, LightFrameData, LightFrameHandlerStateComponent, LightHandlerStateUpdateTag>()
            .None<PropsDamagedTag>();
        RunsOnlyWith(frames);
    }

    /// <summary>Runs on the main thread, because it changes the entities of the lamps.</summary>
    protected override void OnUpdate()
    {
        foreach (var chunk in frames)
        {
            var handlers = chunk.Read<LightFrameHandlerEntityComponent>();
            var lights = chunk.Read<LightFrameData>();
            var shown = chunk.Write<LightFrameHandlerStateComponent>();
            var changed = chunk.Enabled<LightHandlerStateUpdateTag>();
            foreach (var i in chunk)
            {
                changed[i] = false;
                if (!Entities.TryRead(handlers[i].RelatedEntityHandler, out LightHandlerComponent handler))
                    continue;
                SetLightEntityState(Entities, handler.State, shown[i].CurrentLightState, lights[i]);
                shown[i].CurrentLightState = handler.State;
            }
        }
    }

    /// <summary>Lamps are switched off first, so that a lamp that is on in both states stays on.</summary>
    public static void SetLightEntityState(
        EntityManager entities,
        LightState newLightState,
        LightState previousLightState,
        in LightFrameData light)
    {
        var hasYellowLight = light.YellowEntity != Entity.Null;
        Switch(entities, light, TrafficLampUtils.LampsAfter(previousLightState, hasYellowLight), isOn: false);
        Switch(entities, light, TrafficLampUtils.LampsOf(newLightState, hasYellowLight), isOn: true);
    }

    static void Switch(EntityManager entities, in LightFrameData light, TrafficLamps lamps, bool isOn)
    {
        if ((lamps & TrafficLamps.Red) != 0)
            Switch(entities, light.RedEntity, isOn);
        if ((lamps & TrafficLamps.Yellow) != 0)
            Switch(entities, light.YellowEntity, isOn);
        if ((lamps & TrafficLamps.Green) != 0)
            Switch(entities, light.GreenEntity, isOn);
    }

    static void Switch(EntityManager entities, Entity lamp, bool isOn)
    {
        if (entities.Has<MeshInstance>(lamp))
            entities.SetEnabled<MeshInstance>(lamp, isOn);
    }
}
