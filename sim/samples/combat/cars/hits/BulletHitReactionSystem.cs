using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Shows every hit that a car survives, by sparks and a sound. Most cars also wobble, and their engines smoke more the less health is left.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
[RunsAfter<CarAnimateHitReactionSystem>]
public sealed class BulletHitReactionSystem : BeginSimulationSystemBase
{
    readonly record struct BulletCollisionEventData(Vector3 Position, Vector3 HitDirection);

    /// <summary>Sparks are created after the loop over the cars, because enabling their scene objects may change entities.</summary>
    readonly List<BulletCollisionEventData> hits = [];
    VFXFactory vfxFactory = null!;
    Query updateQuery = null!;
    Query engineSettings = null!;

    // Read once a frame, and used for all its hits.
    CarHitReactProviderSystem.Singleton provider;
    CarHitReactionConfig config = null!;
    SoundEventPlaybackSystem.Singleton sounds;
    Entity engineSettingsEntity;

    public void Initialize(VFXFactory vfxFactory)
    {
        this.vfxFactory = vfxFactory;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        updateQuery = Entities.Query().All<ProcessHitReactionTag, CarRelatedHullComponent>().All<HealthComponent, LocalTransform>();
        engineSettings = Entities.Query().All<EngineStateSettingsHolder>();
        RunsOnlyWith(updateQuery);
        RunsOnlyWith<CarHitReactProviderSystem.Singleton>();
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        provider = Entities.Singleton<CarHitReactProviderSystem.Singleton>();
        config = Entities.Singleton<CarHitReactionConfigReference>().Config;
        Entities.TryGetSingleton(out sounds);
        engineSettingsEntity = engineSettings.Count == 1 ? engineSettings.Single() : Entity.Null;
        foreach (var chunk in updateQuery)
        {
            var transforms = chunk.Read<LocalTransform>();
            var healths = chunk.Read<HealthComponent>();
            var hulls = chunk.Read<CarRelatedHullComponent>();
            foreach (var i in chunk)
                React(chunk.Entities[i], transforms[i], healths[i], hulls[i]);
        }
        foreach (var hit in hits)
            BulletHitReactionUtils.CreateBulletVfx(vfxFactory, hit.Position, hit.HitDirection);
        hits.Clear();
    }

    void React(Entity car, in LocalTransform transform, in HealthComponent health, CarRelatedHullComponent hull)
    {
        if (Entities.TryRead(car, out CarHitReactionData reaction) && Entities.TryRead(car, out CarModelComponent model))
            Wobble(car, transform, hull, reaction, model.LocalIndex);
        sounds.PlayOneShot(config.BulletHitSoundId, transform.Position);
        // Sparks start from the ground under the hit, and CreateBulletVfx lifts them to the height of the doors.
        hits.Add(new(health.HitPosition with { Y = transform.Position.Y }, health.HitDirection));
        if (engineSettingsEntity != Entity.Null && health.Value >= 1 && Entities.Has<EngineDamageData>(car))
            EngineDamageUtils.ProcessCarEngineDamage(
                car,
                GetCommandBuffer(),
                ref Entities.Write<EngineDamageData>(car),
                transform,
                health,
                Entities.Read<EngineStateSettingsHolder>(engineSettingsEntity).SettingsReference,
                Entities.Buffer<EngineStateElement>(engineSettingsEntity));
        GetCommandBuffer().SetEnabled<ProcessHitReactionTag>(car, false);
    }

    /// <summary>
    /// Makes the car wobble for a moment, or prolongs the wobbling. Does nothing if too many cars of the same model wobble already. The
    /// player's car doesn't wobble, because a scene object shows it, so its entity has no mesh.
    /// </summary>
    void Wobble(Entity car, in LocalTransform transform, CarRelatedHullComponent hull, in CarHitReactionData reaction, int model)
    {
        if (!Entities.Has<MeshInstance>(hull.HullEntity))
            return;
        var hitMesh = reaction.HitMeshEntity;
        if (hitMesh == Entity.Null)
        {
            if (!TryTakeSlot(model, out var slot))
                return;
            hitMesh = CreateHitMesh(car, transform, hull, reaction.Offset, slot);
        }
        GetCommandBuffer().Set(
            hitMesh,
            new HitReactionStateComponent { ActivateTime = (float)World.Time.ElapsedTime + config.EffectDuration });
        if (Entities.IsEnabled<MeshInstance>(hull.HullEntity))
            GetCommandBuffer().SetEnabled<MeshInstance>(hull.HullEntity, false);
    }

    bool TryTakeSlot(int model, out int slot)
    {
        var first = model * config.PoolSize;
        for (slot = first; slot < first + config.PoolSize; slot++)
            if (provider.TakenIndexes.Add(slot))
                return true;
        return false;
    }

    Entity CreateHitMesh(Entity car, in LocalTransform transform, CarRelatedHullComponent hull, Vector3 offset, int slot)
    {
        var commands = GetCommandBuffer();
        var hitMesh = commands.Instantiate(provider.TemplateEntity);
        commands.Set(hitMesh, LocalTransform.At(transform.Position + offset, transform.Rotation));
        if (Entities.TryRead(car, out PoseBefore before))
            commands.Set(hitMesh, before);
        commands.Set(hitMesh, new HitReactionInitComponent { VehicleEntity = car });
        commands.Set(hitMesh, new EntityTrackerComponent { LinkedEntity = car, HasOffset = true, Offset = offset });
        commands.Set(hitMesh, hull);
        commands.Add(hitMesh, new CarHitReactionTakenIndex { TakenIndex = slot });
        commands.Set(
            hitMesh,
            Entities.Read<MeshInstance>(hull.HullEntity) with
            {
                Mesh = provider.BatchMeshes[slot]!,
                Material = provider.BatchMaterials[slot]!
            });
        return hitMesh;
    }
}
