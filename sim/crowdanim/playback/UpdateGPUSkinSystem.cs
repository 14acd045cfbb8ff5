/*
 * Runs UpdateGPUSkinJob over the skins for which a clip is requested. The base class builds the
 * common query in OnCreate, and each subclass narrows it in Choose to the skins it serves. The
 * update also waits until the animation settings exist.
 */
namespace Streethaul.Sim.CrowdAnim;

public abstract class UpdateGPUSkinSystemBase : EntitySystem
{
    Query npcQuery = null!;

    protected abstract Query Choose(Query skins);

    protected override void OnCreate()
    {
        // BlendAnimatorTag needs only to be present, because the job itself enables it.
        npcQuery = Choose(
            Entities.Query().All<HasSkinTag, UpdateSkinTag>().Present<SkinUpdateComponent, SkinAnimatorData>().Present<BlendAnimatorTag>());
        RunsOnlyWith(npcQuery);
        RunsOnlyWith(Entities.Query().Present<GPUAnimationSettingsReference>());
    }

    /// <summary>
    /// Without a CrowdAnimatorBlendSystem in the world, canBlend is false and the job applies clips
    /// at once, whatever the settings say.
    /// </summary>
    protected override void OnUpdate() => npcQuery.RunParallel(new UpdateGPUSkinJob(
        Entities.Singleton<CrowdSkinProviderSystem.Singleton>(), Entities.Singleton<GPUAnimationSettingsReference>().Config,
        canBlend: World.Find<CrowdAnimatorBlendSystem>() is not null, (float)World.Time.ElapsedTime));
}

/// <summary>Changes the clips of skins that are loaded only in view.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class UpdateGPUSkinSystem : UpdateGPUSkinSystemBase
{
    protected override Query Choose(Query skins) =>
        skins.All<GPUSkinTag>().None<Culling.InPermittedRangeTag>();
}

/// <summary>Changes the clips of skins that are always loaded.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class UpdatePermamentGPUSkinSystem : UpdateGPUSkinSystemBase
{
    protected override Query Choose(Query skins) => skins.Present<DisableUnloadSkinTag>();
}
