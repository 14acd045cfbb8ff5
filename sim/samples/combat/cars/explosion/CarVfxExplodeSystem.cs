using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>Shows explosions that have started: each has a flash, smoke that follows the wreck, and a sound.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class CarVfxExplodeSystem : BeginSimulationSystemBase
{
    /// <summary>Seconds. The smoke has to end a moment before the wreck is removed, because it follows the wreck.</summary>
    const float SmokeDuration = TrafficPoolSystem.MAX_EXPLODE_DURATION_TIME - 0.1f;

    /// <summary>Seconds for which the engine burns. The fire is out when the wreck begins to fade.</summary>
    const float FireDuration = TrafficPoolSystem.MAX_EXPLODE_DURATION_TIME - WreckedHull.FadeSeconds;

    static readonly Vector3 smokeOffset = new(0, 2, 0);

    VFXFactory vfxFactory = null!;
    Query updateQuery = null!;

    public void Initialize(VFXFactory vfxFactory)
    {
        this.vfxFactory = vfxFactory;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        updateQuery = Entities.Query()
            .All<CarExplodeRequestedTag, CarStartExplodeComponent, LocalTransform>()
            .None<CarExplodeVfxProcessedTag>();
        RunsOnlyWith(updateQuery);
        RunsOnlyWith<CarExplodeConfigReference>();
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        foreach (var car in updateQuery.ToArray())
        {
            ref var explosion = ref Entities.Write<CarStartExplodeComponent>(car);
            if (explosion.ExplodeIsEnabled != 1 || explosion.VfxIsCreated != 0)
                continue;
            explosion.VfxIsCreated = 1;
            Show(car, Entities.Read<LocalTransform>(car).Position);
            GetCommandBuffer().Add<CarExplodeVfxProcessedTag>(car);
        }
    }

    void Show(Entity car, Vector3 position)
    {
        var flash = vfxFactory.GetVFX(VFXType.DefaultCarExplosion).Get<VFXBehaviour>()!;
        var smoke = vfxFactory.GetVFX(VFXType.DefaultCarSmoke).Get<VFXBehaviour>()!;
        flash.Play(position);
        smoke.Play(car, SmokeDuration, smokeOffset);
        if (Entities.TryRead(car, out EngineDamageData engine) && Entities.TryRead(engine.RelatedEntity, out EntityEffect fire))
            fire.Shown?.EndIn(FireDuration);
        Entities.TryGetSingleton(out SoundEventPlaybackSystem.Singleton sounds);
        sounds.PlayOneShot(Entities.Singleton<CarExplodeConfigReference>().Config.CarExplodeSoundId, position);
    }
}
