namespace Streethaul.Sim.CrowdAnim;

/// <summary>Holds the skins that a crowd can wear.</summary>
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

    /// <summary>Tells the log when nobody has given it skins.</summary>
    public bool HasAnimationContainer()
    {
        if (characterAnimationContainer is not null)
            return true;
        Log.Error("Animation container not assigned");
        return false;
    }

    public SkinData? GetSkinData(int skinIndex) => characterAnimationContainer?.GetSkinData(skinIndex);
}
