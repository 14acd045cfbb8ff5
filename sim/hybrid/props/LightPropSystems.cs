using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Hybrid;

/// <summary>Lets a traffic light that was knocked over go dark.</summary>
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

    /// <summary>On the main thread, since frames and lamps are entities of their own.</summary>
    protected override void OnUpdate()
    {
        foreach (Entity post in hit.ToArray())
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
        foreach (Entity lamp in (ReadOnlySpan<Entity>)[lamps.GreenEntity, lamps.YellowEntity, lamps.RedEntity])
            if (Entities.Exists(lamp) && Entities.Has<MeshInstance>(lamp))
                Entities.SetEnabled<MeshInstance>(lamp, false);
    }
}

/// <summary>Lets the lights of a post that stands again follow their crossroad.</summary>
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
        foreach (Entity post in due.ToArray())
        {
            Entities.SetEnabled<PropsCustomResetTag>(post, false);
            Entities.SetEnabled<PropsDamagedTag>(post, false);
            foreach (var element in Entities.Buffer<LightFrameEntityHolderElement>(post))
            {
                Entities.SetEnabled<PropsDamagedTag>(element.FrameEntity, false);
                // Its lamps are dark whatever its group shows: else it would wait for the next change.
                if (Entities.Has<LightHandlerStateUpdateTag>(element.FrameEntity))
                    Entities.SetEnabled<LightHandlerStateUpdateTag>(element.FrameEntity, true);
            }
        }
    }
}
