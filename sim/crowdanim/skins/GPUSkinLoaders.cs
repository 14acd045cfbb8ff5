/*
 * Gives crowd skins to living pedestrians who have none. The base class builds the common query,
 * Choose narrows it for each system, and every update runs LoadSkinBoundsJob on the matches. The
 * job enables HasSkinTag and MeshInstance, which takes an entity out of the query until an
 * unloader disables them again.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

public abstract class GPUSkinLoader : EntitySystem
{
    Query npcQuery = null!;

    protected abstract Query Choose(Query skinless);

    protected override void OnCreate()
    {
        // The job accesses MovementStateChangedEventTag and SkinAnimatorData in each chunk, so the
        // query has to ask for both.
        npcQuery = Choose(Entities.Query().All<GPUSkinTag, AliveTag>().Off<HasSkinTag, MeshInstance>().None<CustomSkinTag>()
            .Present<MovementStateChangedEventTag, SkinAnimatorData>());
        RunsOnlyWith(npcQuery);
    }

    protected override void OnUpdate() => npcQuery.RunParallel(
        new LoadSkinBoundsJob(
            Entities.Singleton<CrowdSkinProviderSystem.Singleton>(),
            (float)World.Time.ElapsedTime,
            forceDisableUpdate: false));
}

/// <summary>Shows pedestrians that come into view.</summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class LoadGPUSkinSystem : GPUSkinLoader
{
    protected override Query Choose(Query skinless) => skinless.All<InViewOfCameraTag>().Off<InPermittedRangeTag>();
}

/// <summary>Shows pedestrians wherever they are.</summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class LoadPermamentGPUSkinSystem : GPUSkinLoader
{
    protected override Query Choose(Query skinless) => skinless.Present<DisableUnloadSkinTag>();
}
