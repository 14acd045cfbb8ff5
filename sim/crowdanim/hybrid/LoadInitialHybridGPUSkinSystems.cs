using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Prepares the crowd skins of pedestrians who can also be shown by scene objects.</summary>
public abstract class InitialHybridGPUSkinLoader(bool staysHidden) : EntitySystem
{
    Query npcQuery = null!;

    protected abstract Query Choose(Query skinless);

    protected override void OnCreate()
    {
        npcQuery = Choose(Entities.Query()
            .Off<HasSkinTag>()
            .Present<GPUSkinTag, MovementStateChangedEventTag>()
            .Present<MeshInstance, SkinAnimatorData>()
            .None<CustomSkinTag, TemporaryRagdollTag>());
        RunsOnlyWith(npcQuery);
        RunsOnlyWith<CrowdSkinProviderSystem.Singleton>();
    }

    protected override void OnUpdate() => npcQuery.RunParallel(
        new LoadSkinBoundsJob(Entities.Singleton<CrowdSkinProviderSystem.Singleton>(), (float)World.Time.ElapsedTime, staysHidden));
}

/// <summary>Prepares the crowd skins of pedestrians who are shown by scene objects. These skins stay hidden.</summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class LoadInitialHybridGPUSkinSystem() : InitialHybridGPUSkinLoader(staysHidden: true)
{
    protected override Query Choose(Query skinless) => skinless.All<HybridLegacySkinTag>();
}

/// <summary>Prepares the crowd skins of pedestrians out of view.</summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class LoadInitialHybridGPUSkinSystem2() : InitialHybridGPUSkinLoader(staysHidden: false)
{
    protected override Query Choose(Query skinless) =>
        skinless.Absent<PreventHybridSkinTagTag>().Off<HybridLegacySkinTag, InViewOfCameraTag>();
}

/// <summary>Prepares the crowd skins of pedestrians who get a scene object only on request.</summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class LoadInitialHybridGPUSkinSystem3() : InitialHybridGPUSkinLoader(staysHidden: false)
{
    protected override Query Choose(Query skinless) => skinless.All<PreventHybridSkinTagTag>().Off<HybridLegacySkinTag>();
}
