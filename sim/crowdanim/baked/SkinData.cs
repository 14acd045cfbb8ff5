namespace Streethaul.Sim.CrowdAnim;

/// <summary>One skin of a crowd.</summary>
public sealed record SkinData(GPUAnimationTemplate Template)
{
    /// <summary>Template of the ragdoll for this skin, or null.</summary>
    public Template? Ragdoll { get; set; }

    public Mesh GetMesh() => Template.Mesh;
    public Material GetMaterial() => Template.Material;

    /// <summary>The colour of this person's clothes; null for that of the mesh.</summary>
    public Color? TintOf(Entity person) => Template.Figure?.TintOf(person.Index);
    public AnimationTextureData[] GetAnimations() => Template.GetAnimations();
    public AnimationTextureData? GetAnimationData(string guid) => Array.Find(GetAnimations(), animation => animation.AnimationGUID == guid);
}
