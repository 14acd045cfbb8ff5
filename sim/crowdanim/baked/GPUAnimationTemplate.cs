namespace Streethaul.Sim.CrowdAnim;

/// <summary>A model with baked clips, for a crowd skin or a single scene object.</summary>
/// <param name="DataIndex">Index of the skin in the container.</param>
/// <param name="Figure">The figure from which the clips were baked.</param>
public sealed record GPUAnimationTemplate(
    string Name,
    Mesh Mesh,
    Material Material,
    AnimationTextureDataContainer DataContainer,
    int DataIndex,
    GPUAnimAttachmentData? AttachmentData = null,
    Figure? Figure = null)
{
    public AnimationTextureData[] GetAnimations() => DataContainer.ClipsOf(DataIndex).ToArray();
}
