/*
 * Bakes an AnimatorDataPreset into an AnimationDataBlob on an additional entity. The baker writes
 * three tables, for legacy, GPU and movement animations, each as a key array and a value array in
 * which equal positions belong together. Legacy rows depend on the rig type from the spawner
 * config, GPU rows on the clips in the animation collection. SyncConfig can take that collection
 * from the scene's crowd.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Adds the animation table for the pedestrians of a scene.</summary>
public sealed class PedestrianAnimationStateAuthoring : SyncConfigBase, ISyncableConfig
{
    public PedestrianSpawnerConfigHolder? pedestrianSpawnerConfigHolder;
    public AnimationCollectionContainer? animationCollectionContainer;
    public AnimatorDataPreset pedestrianAnimatorDataPreset = new();

    /// <summary>Takes over the animations of the scene's crowd, if there is one.</summary>
    public void SyncConfig()
    {
        // With several factories the first one found counts; with none the assigned collection
        // stays.
        if (Host.FindAll<CrowdSkinFactory>().FirstOrDefault() is { } crowd)
            animationCollectionContainer = crowd.animationCollectionContainer;
    }
}

sealed class PedestrianAnimationStateAuthoringBaker : Baker<PedestrianAnimationStateAuthoring>
{
    protected override void Bake(PedestrianAnimationStateAuthoring authored)
    {
        // Without a collection no blob is baked at all, legacy table included.
        if (authored.animationCollectionContainer is not { } clips)
            return;
        var preset = authored.pedestrianAnimatorDataPreset;
        var blob = new AnimationDataBlob
        {
            LegacyKeys = [.. preset.legacyAnimationData.Keys],
            LegacyData = LegacyData(preset, RigType(authored)),
            GPUKeys = [.. preset.pureAnimationData.Keys],
            GPUData = [.. preset.pureAnimationData.Values.Select((data, i) => ClipOf(data, i, clips))],
            MovementKeys = [.. preset.movementAnimationBinding.Keys],
            MovementValues = [.. preset.movementAnimationBinding.Values],
        };
        AddComponent(CreateAdditionalEntity(), new AnimationDataBlobReference { Config = blob });
    }

    static NpcRigType RigType(PedestrianAnimationStateAuthoring authored)
    {
        // A holder without a settings config gives HybridLegacy silently; only a missing holder is
        // logged.
        if (authored.pedestrianSpawnerConfigHolder is { } holder)
            return holder.pedestrianSettingsConfig?.pedestrianRigType ?? NpcRigType.HybridLegacy;
        Log.Error("PedestrianAnimationStateAuthoring. PedestrianSpawnerConfigHolder is null");
        return NpcRigType.HybridLegacy;
    }

    /// <summary>
    /// For Zelkin the hash is the row's position plus 1, so the third entry of the preset gets 3,
    /// and reordering the preset changes the numbers.
    /// </summary>
    static LegacyAnimationDataComponent[] LegacyData(AnimatorDataPreset preset, NpcRigType rigType)
    {
        var hashProvider = GetHashProvider(rigType);
        LegacyAnimationDataComponent[] rows =
            [.. preset.legacyAnimationData.Values.Select(data => new LegacyAnimationDataComponent(data, hashProvider))];
        // This rig identifies its states by number.
        if (rigType == NpcRigType.Zelkin)
            for (var i = 0; i < rows.Length; i++)
                rows[i] = rows[i] with { StateNameHash = i + 1 };
        return rows;
    }

    static IAnimationHashProvider GetHashProvider(NpcRigType rigType) =>
        rigType is NpcRigType.Morvath or NpcRigType.MorvathHybrid ? new MorvathHashProvider() : new DefaultHashProvider();

    static GPUAnimationDataComponent ClipOf(GPUAnimationData data, int index, AnimationCollectionContainer clips)
    {
        if (clips.GetAnimation(data.AnimationGUID) is { } clip)
            return new(clip.Hash);
        Log.Error($"PedestrianAnimationStateAuthoring. Animation data index {index} guid {data.AnimationGUID} is null");
        // The default row keeps its place, so the rows after it still match their keys.
        return default;
    }
}
