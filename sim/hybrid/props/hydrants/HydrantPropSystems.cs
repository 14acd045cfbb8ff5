/*
 * Starts and stops the water of hydrants as they are knocked over and put back. The damage system
 * takes an effect from the factory, plays it at the hydrant and creates an entity that refers to
 * its particles. The hydrant keeps that entity in PropsVFXData.RelatedEntity, through which the
 * reset system later finds the particles, pools their object and removes the entity. Initialize
 * has to supply the factory before the first hit hydrant is handled.
 */
namespace Streethaul.Sim.Hybrid;

/// <summary>Starts the water of a hydrant that was knocked over.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class HydrantPropDamageSystem : SimpleSystemBase
{
    VFXFactory vFXFactory = null!;
    Query hit = null!;

    public void Initialize(VFXFactory factory) => vFXFactory = factory;

    protected override void OnCreate()
    {
        hit = Entities.Query().All<PropsProcessDamageTag, PropsVFXData, HydrantTag, LocalToWorld>().Off<PropsDamagedTag>();
        RunsOnlyWith(hit);
    }

    protected override void OnUpdate()
    {
        foreach (var hydrant in hit.ToArray())
        {
            // Either of these two changes takes the hydrant out of the query, so the next update
            // doesn't start a second jet.
            Entities.SetEnabled<PropsProcessDamageTag>(hydrant, false);
            Entities.SetEnabled<PropsDamagedTag>(hydrant, true);
            var water = vFXFactory.GetVFX(Entities.Read<PropsVFXData>(hydrant).VFXType);
            water.Transform.Position = Entities.Read<LocalToWorld>(hydrant).Position;
            var particles = water.Get<Particles>()!;
            particles.Play();
            var effect = Entities.Create();
            Entities.Add(effect, new ParticleRef { Value = particles });
            Entities.Write<PropsVFXData>(hydrant).RelatedEntity = effect;
        }
    }
}

/// <summary>Turns off the water of a hydrant that was put back.</summary>
[CreatedOnRequest]
[RunsIn<DestroyGroup>]
public sealed class HydrantPropResetSystem : BeginInitSystemBase
{
    Query due = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        due = Entities.Query().All<HydrantTag, PropsCustomResetTag, PropsVFXData>();
        RunsOnlyWith(due);
    }

    protected override void OnUpdate()
    {
        foreach (var hydrant in due.ToArray())
        {
            // Passed by ref, so that the null written in TurnOff reaches the component and a
            // repeated reset finds nothing to return.
            TurnOff(ref Entities.Write<PropsVFXData>(hydrant).RelatedEntity);
            GetCommandBuffer().SetEnabled<PropsCustomResetTag>(hydrant, false);
            GetCommandBuffer().SetEnabled<PropsDamagedTag>(hydrant, false);
        }
    }

    void TurnOff(ref Entity effect)
    {
        if (effect == Entity.Null)
            return;
        // If the particles are already destroyed, there is nothing to pool, and only their entity
        // is removed.
        if (Entities.Read<ParticleRef>(effect).Value is { IsDestroyed: false } water)
        {
            water.Stop();
            ObjectPoolHelper.ReturnToPool(water.Object);
        }
        GetCommandBuffer().Destroy(effect);
        effect = Entity.Null;
    }
}
