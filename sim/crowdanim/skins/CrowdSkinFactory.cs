/*
 * Gives access by index, key or GUID to two containers: the skins of a crowd and the named
 * animations. Either container may be unassigned; most lookups then answer with null, 0, false or
 * an empty result instead of failing. The editing methods add and remove skins and keep track of
 * the selected one. CrowdSkinProviderSystem takes the skins from here once, when it creates its
 * entity, so a skin added afterwards isn't in its data.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Holds the skins of a crowd.</summary>
public class CrowdSkinFactory : SceneComponent
{
    public AnimationCollectionContainer? animationCollectionContainer;
    public CharacterAnimationContainer? characterAnimationContainer;

    public AnimationCollectionContainer? AnimationCollectionContainer
    {
        get => animationCollectionContainer;
        set => animationCollectionContainer = value;
    }

    public CharacterAnimationContainer? CharacterAnimationContainer
    {
        get => characterAnimationContainer;
        set => characterAnimationContainer = value;
    }

    public bool HasAnimationCollection => animationCollectionContainer is not null;
    /// <summary>
    /// Skin indices run from 0 to SkinCount - 1. Without a container the count is 0, so no index is
    /// valid.
    /// </summary>
    public int SkinCount => characterAnimationContainer?.Count ?? 0;

    /// <summary>Logs an error if no skins were assigned.</summary>
    public bool HasAnimationContainer()
    {
        if (characterAnimationContainer is not null)
            return true;
        Log.Error("Animation container not assigned");
        return false;
    }

    public SkinData? GetSkinData(int skinIndex) => characterAnimationContainer?.GetSkinData(skinIndex);

    // ---- editing the skins ----

    /// <summary>The skin that is edited; -1 for none.</summary>
    public int selectedSkinIndex = -1;

    public bool HasSelectedIndex => SkinIsSelected(selectedSkinIndex);
    /// <summary>
    /// The cast to uint turns -1 into a huge number, so one comparison rejects both negative
    /// indices and those past the end. With 3 skins, a selected 2 passes, while 3 and -1 fail.
    /// </summary>
    public bool SkinIsSelected(int skinIndex) => skinIndex == selectedSkinIndex && (uint)skinIndex < (uint)SkinCount;

    /// <summary>Also selects the new skin.</summary>
    public void AddEntry(GPUAnimationTemplate animationModel)
    {
        // The selection moves only if the container accepted the template. It relies on new skins
        // being appended: with 3 skins before, the new one has index 3.
        if (characterAnimationContainer?.AddEntry(animationModel) == true)
            selectedSkinIndex = SkinCount - 1;
    }

    public void RemoveEntry(string key) => characterAnimationContainer?.RemoveEntry(key);
    public bool HasKey(string key) => characterAnimationContainer?.HasKey(key) == true;

    // ---- the clips of a skin ----

    public int GetAnimationCount(int skinIndex) => GetSkinData(skinIndex)?.GetAnimations().Length ?? 0;
    public bool HasAnimation(int skinIndex, string guid) => GetSkinData(skinIndex)?.GetAnimationData(guid) is not null;
    /// <summary>
    /// The skin must exist and animationIndex must be below GetAnimationCount; unlike the methods
    /// above, this one has no fallback.
    /// </summary>
    public int GetSavedAnimationHash(int skinIndex, int animationIndex) =>
        GetSkinData(skinIndex)!.GetAnimations()[animationIndex].AnimationHash;

    // ---- the named animations ----

    public string[] AnimationNameList => animationCollectionContainer?.GetAnimationNames() ?? [];
    public string GetAnimationNameByIndex(int index) => animationCollectionContainer?.GetAnimation(index)?.Name ?? "";
    public AnimationCollectionContainer.AnimationData? GetContainerAnimation(string guid) =>
        animationCollectionContainer?.GetAnimation(guid);
}
