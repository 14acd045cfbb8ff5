namespace Streethaul.Sim.CrowdAnim;

/// <summary>Runs every blend: it keeps the present clip going, names the clip to come, and puts that in place at the end.</summary>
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
