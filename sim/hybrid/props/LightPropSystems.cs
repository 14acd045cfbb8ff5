using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Hybrid;

/// <summary>Switches off the lamps of a traffic light that was knocked over.</summary>
[CreatedOnRequest]
[RunsIn<LateSimulationGroup>]
public sealed class LightPropDamageSystem : EntitySystem
{
    Query hit = null!;

    protected override void OnCreate()
    {
        hit = Entities.Query().All<LightPropTag, PropsProcessDamageTag>();
        RunsOnlyWith(hit);
    }

    /// <summary>Runs on the main thread, because it changes not only the post, but also the entities of its lamps.</summary>
    protected override void OnUpdate()
    {
        foreach (var post in hit.ToArray())
        {
            Entities.SetEnabled<PropsProcessDamageTag>(post, false);
            Entities.SetEnabled<PropsDamagedTag>(post, true);
            foreach (var element in Entities.Buffer<LightFrameEntityHolderElement>(post))
                GoDark(element.FrameEntity);
        }
    }

    void GoDark(Entity frame)
    {
        Entities.SetEnabled<PropsDamagedTag>(frame, true);
        Entities.Write<LightFrameHandlerStateComponent>(frame).CurrentLightState = LightState.RedYellow;
        var lamps = Entities.Read<LightFrameData>(frame);
        foreach (var lamp in (ReadOnlySpan<Entity>)[lamps.GreenEntity, lamps.YellowEntity, lamps.RedEntity])
            if (Entities.Exists(lamp) && Entities.Has<MeshInstance>(lamp))
                Entities.SetEnabled<MeshInstance>(lamp, false);
    }
}

/// <summary>Makes the lights of a restored post follow their junction's signals again.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LightPropResetSystem : EntitySystem
{
    Query due = null!;

    protected override void OnCreate()
    {
        due = Entities.Query().All<LightPropTag, PropsCustomResetTag>();
        RunsOnlyWith(due);
    }

    protected override void OnUpdate()
    {
        foreach (var post in due.ToArray())
        {
            Entities.SetEnabled<PropsCustomResetTag>(post, false);
            Entities.SetEnabled<PropsDamagedTag>(post, false);
            foreach (var element in Entities.Buffer<LightFrameEntityHolderElement>(post))
            {
                Entities.SetEnabled<PropsDamagedTag>(element.FrameEntity, false);
                // The lamps are still dark. Without this update they would stay dark until the signal next changes.
                if (Entities.Has<LightHandlerStateUpdateTag>(element.FrameEntity))
                    Entities.SetEnabled<LightHandlerStateUpdateTag>(element.FrameEntity, true);
            }
        }
    }
}
