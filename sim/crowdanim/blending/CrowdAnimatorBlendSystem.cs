namespace Streethaul.Sim.CrowdAnim;

/// <summary>Runs all blends: advances the present clip, sets the target clip, and switches to it at the end.</summary>
[CreatedOnRequest]
[RunsIn<SimulationSystemGroup>]
public sealed class CrowdAnimatorBlendSystem : EntitySystem
{
    Query npcQuery = null!;

    protected override void OnCreate()
    {
        npcQuery = Entities.Query()
            .All<GPUSkinTag, BlendAnimatorTag>()
            .Present<SkinAnimatorData, SkinUpdateComponent>()
            .Present<BlendAnimatorData>()
            .None<UpdateSkinTag>();
        RunsOnlyWith(npcQuery);
    }

    protected override void OnUpdate() => npcQuery.RunParallel(new AnimBlendJob(
        Entities.Singleton<CrowdSkinProviderSystem.Singleton>(), (float)World.Time.ElapsedTime, World.Time.DeltaTime));
}
