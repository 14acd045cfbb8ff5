namespace Streethaul.Sim.CrowdAnim;

public enum AnimationUseType
{
    /// <summary>Every skin has the clip.</summary>
    Mandatory = 0,
    Optional = 1,
}

/// <summary>The named movements that a crowd's skins have clips for.</summary>
public sealed class AnimationCollectionContainer : AssetRecord
{
    public sealed class AnimationData
    {
        public string Name = "";
        public AnimationUseType AnimationType;

        /// <summary>Stays when the clip gets another name.</summary>
        public string Guid = "";

        public int Hash => AnimUtils.StringToHash(Name);
    }

    public List<AnimationData> animations = [];

    public AnimationData? GetAnimation(int index) => (uint)index < (uint)animations.Count ? animations[index] : null;
    public AnimationData? GetAnimation(string guid) => guid.Length == 0 ? null : animations.Find(animation => animation.Guid == guid);
}
