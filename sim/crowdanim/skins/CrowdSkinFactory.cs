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
}
