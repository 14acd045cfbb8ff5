/*
 * Takes crowd skins away from entities that Choose selects, by disabling two tags chunk by chunk.
 * The system is its own job: OnUpdate passes itself to RunParallel, which calls Execute for the
 * chunks. Disabling the tags also ends the match with the query, so each entity is handled once
 * per loaded skin.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.CrowdAnim;

public abstract class GPUSkinUnloader : EntitySystem, IChunkJob
{
    Query unloadQuery = null!;

    protected abstract Query Choose(Query skins);

    protected override void OnCreate()
    {
        unloadQuery = Choose(Entities.Query().All<GPUSkinTag, HasSkinTag, MeshInstance>());
        RunsOnlyWith(unloadQuery);
    }

    protected override void OnUpdate() => unloadQuery.RunParallel(this);

    /// <summary>
    /// Chunks can run at the same time on this one instance, so Execute must not write to fields.
    /// </summary>
    public void Execute(Chunk chunk)
    {
        var isDrawn = chunk.Enabled<MeshInstance>();
        var hasSkin = chunk.Enabled<HasSkinTag>();
        foreach (var i in chunk)
        {
            // GPUSkinTag stays enabled because the loaders' query requires it.
            isDrawn[i] = false;
            hasSkin[i] = false;
        }
    }
}

/// <summary>Hides pedestrians that have left the view.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class UnloadGPUSkinSystem : GPUSkinUnloader
{
    protected override Query Choose(Query skins) => skins.None<InViewOfCameraTag>().Absent<DisableUnloadSkinTag>();
}

/// <summary>Hides the dead: a ragdoll takes their place.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
public sealed class UnloadGPUSkinOnDeathSystem : GPUSkinUnloader
{
    protected override Query Choose(Query skins) => skins.None<AliveTag>();
}
