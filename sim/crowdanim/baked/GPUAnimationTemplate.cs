namespace Streethaul.Sim.CrowdAnim;

/// <summary>A model with baked clips, for a crowd's skin as for a single scene object.</summary>
/// <param name="DataIndex">Which of the container's skins it is.</param>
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
