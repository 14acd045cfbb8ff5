using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>
/// Gives entities their crowd skins, and shows them. With <paramref name="forceDisableUpdate"/> the skins stay hidden, because scene
/// objects show the pedestrians.
/// </summary>
readonly struct LoadSkinBoundsJob(CrowdSkinProviderSystem.Singleton crowdSkinProvider, float timestamp, bool forceDisableUpdate) : IChunkJob
{
    /// <summary>Least number of seconds between two loads of a skin, so that it doesn't flicker at the edge of the view.</summary>
    const float LeastSecondsBetweenLoads = 0.4f;

    public void Execute(Chunk chunk)
    {
        var animators = chunk.Write<SkinAnimatorData>();
        var instances = chunk.Write<MeshInstance>();
        var hasSkin = chunk.Enabled<HasSkinTag>();
        var isOnGPU = chunk.Enabled<GPUSkinTag>();
        var isDrawn = chunk.Enabled<MeshInstance>();
        var hasMovementChanged = chunk.Enabled<MovementStateChangedEventTag>();
        foreach (var i in chunk)
        {
            ref var animator = ref animators[i];
            if (timestamp - animator.LoadSkinTimestamp < LeastSecondsBetweenLoads || !crowdSkinProvider.HasSkin(animator.SkinIndex))
                continue;
            animator.LoadSkinTimestamp = timestamp;
            hasSkin[i] = true;
            instances[i].Mesh = crowdSkinProvider.GetMeshBatchId(animator.SkinIndex);
            instances[i].Material = crowdSkinProvider.GetMaterialBatchId(animator.SkinIndex);
            instances[i].Tint = crowdSkinProvider.Skins[animator.SkinIndex].TintOf(chunk.Entities[i]);
            if (forceDisableUpdate)
                continue;
            isOnGPU[i] = true;
            isDrawn[i] = true;
            hasMovementChanged[i] = true;
        }
    }
}
