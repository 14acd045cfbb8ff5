/*
 * Keeps a list of named animations that can be looked up by position, by GUID or by use type. The
 * hash follows the name, while the GUID stays the same until AddGuid replaces it.
 */
namespace Streethaul.Sim.CrowdAnim;

public enum AnimationUseType
{
    /// <summary>Every skin has the clip.</summary>
    Mandatory = 0,
    Optional = 1,
}

/// <summary>The named animations for which crowd skins have clips.</summary>
public sealed class AnimationCollectionContainer : AssetRecord
{
    public sealed class AnimationData
    {
        public string Name = "";
        public AnimationUseType AnimationType;

        /// <summary>Identifies the animation even if its name changes.</summary>
        public string Guid = "";

        /// <summary>
        /// Calculated from the name at each call, so renaming an entry changes it. CrowdBaker
        /// hashes clip names in the same way, which lets the two be matched.
        /// </summary>
        public int Hash => AnimUtils.StringToHash(Name);
    }

    public List<AnimationData> animations = [];

    public AnimationData? GetAnimation(int index) => (uint)index < (uint)animations.Count ? animations[index] : null;
    public IEnumerable<AnimationData> GetAnimations(AnimationUseType type) =>
        animations.Where(animation => animation.AnimationType == type);

    public string[] GetAnimationNames() => [.. animations.Select(static animation => animation.Name)];
    public string[] GetAnimationNames(AnimationUseType type) => [.. GetAnimations(type).Select(static animation => animation.Name)];
    public int GetAnimationCount() => animations.Count;
    public int GetAnimationCount(AnimationUseType type) => GetAnimations(type).Count();

    public void AddGuid(int index) => animations[index].Guid = GenerateGuid();
    public static string GenerateGuid() => Guid.NewGuid().ToString();

    /// <summary>
    /// An empty GUID returns null before the search, so it can't match an entry whose own GUID is
    /// empty.
    /// </summary>
    public AnimationData? GetAnimation(string guid) => guid.Length == 0 ? null : animations.Find(animation => animation.Guid == guid);
}
