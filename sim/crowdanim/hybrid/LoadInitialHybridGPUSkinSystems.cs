using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Prepares the crowd skins of people who may also be shown by scene objects.</summary>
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

/// <summary>A scene object shows the person, so his crowd skin waits.</summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class LoadInitialHybridGPUSkinSystem() : InitialHybridGPUSkinLoader(staysHidden: true)
{
    protected override Query Choose(Query skinless) => skinless.All<HybridLegacySkinTag>();
}

/// <summary>For people out of view.</summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class LoadInitialHybridGPUSkinSystem2() : InitialHybridGPUSkinLoader(staysHidden: false)
{
    protected override Query Choose(Query skinless) =>
        skinless.Absent<PreventHybridSkinTagTag>().Off<HybridLegacySkinTag, InViewOfCameraTag>();
}

/// <summary>For people who get a scene object only on request.</summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class LoadInitialHybridGPUSkinSystem3() : InitialHybridGPUSkinLoader(staysHidden: false)
{
    protected override Query Choose(Query skinless) => skinless.All<PreventHybridSkinTagTag>().Off<HybridLegacySkinTag>();
}
