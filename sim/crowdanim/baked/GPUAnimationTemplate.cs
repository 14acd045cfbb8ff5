namespace Streethaul.Sim.CrowdAnim;

/// <summary>A model with baked clips, for a crowd skin or a single scene object.</summary>
/// <param name="DataIndex">Index of the skin in the container.</param>
public sealed record GPUAnimationTemplate(
    string Name,
    Mesh Mesh,
    Material Material,
    AnimationTextureDataContainer DataContainer,
    int DataIndex,
    GPUAnimAttachmentData? AttachmentData = null)
{
    public AnimationTextureData[] GetAnimations() => DataContainer.ClipsOf(DataIndex).ToArray();
}
