namespace Streethaul.Sim.CrowdAnim;

/// <summary>One look of a crowd's people.</summary>
public sealed record SkinData(GPUAnimationTemplate Template)
{
    /// <summary>What falls in the place of somebody with this look; null if he can't.</summary>
    public Template? Ragdoll { get; set; }

    public Mesh GetMesh() => Template.Mesh;
    public Material GetMaterial() => Template.Material;
    public AnimationTextureData[] GetAnimations() => Template.GetAnimations();
    public AnimationTextureData? GetAnimationData(string guid) => Array.Find(GetAnimations(), animation => animation.AnimationGUID == guid);
}
