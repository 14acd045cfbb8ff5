namespace Streethaul.Sim.CrowdAnim;

/// <summary>A skin as it is drawn at one distance.</summary>
public sealed class SkinLODData
{
    public Mesh? Mesh;
    public Material? Material;
    public List<AnimationData> Animations = [];
}

/// <summary>One look of a crowd's people.</summary>
public sealed class SkinData
{
    /// <summary>Only the first one is used.</summary>
    public SkinLODData[] LODs = [];

    public Mesh? GetMesh() => LODs is [var lod, ..] ? lod.Mesh : null;
    public Material? GetMaterial() => LODs is [var lod, ..] ? lod.Material : null;
    public IReadOnlyList<AnimationData> GetAnimations() => LODs is [var lod, ..] ? lod.Animations : [];
    public int GetAnimationCount() => GetAnimations().Count;
    public AnimationData? GetAnimationData(string guid) => GetAnimations().FirstOrDefault(animation => animation.Guid == guid);
    public AnimationData GetAnimationData(int animationIndex) => GetAnimations()[animationIndex];
}
