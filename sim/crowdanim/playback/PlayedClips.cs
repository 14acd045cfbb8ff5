/*
 * Gives jobs one place to write a clip change: the spans are fetched once for a chunk, and Apply
 * then copies the clip's data and its hash to one entity.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>The components for the present clip of each entity in a chunk.</summary>
readonly ref struct PlayedClips(Chunk chunk)
{
    readonly Span<ShaderFrameCount> frameCounts = chunk.Write<ShaderFrameCount>();
    readonly Span<ShaderFrameOffset> frameOffsets = chunk.Write<ShaderFrameOffset>();
    readonly Span<ShaderFrameStepInv> frameSteps = chunk.Write<ShaderFrameStepInv>();
    readonly Span<ShaderClipLength> clipLengths = chunk.Write<ShaderClipLength>();
    readonly Span<SkinAnimatorData> animators = chunk.Write<SkinAnimatorData>();

    public float LengthOf(int i) => clipLengths[i].Value;

    /// <summary>
    /// The time offset is left alone, so a caller that wants a certain start position has to set it
    /// separately.
    /// </summary>
    public void Apply(int i, in ClipBlobData clip, int animationHash, float time)
    {
        frameCounts[i].Value = clip.FrameCount;
        frameOffsets[i].Value = clip.FrameOffset;
        frameSteps[i].Value = clip.FrameStepInv;
        clipLengths[i].Value = clip.ClipLength;
        animators[i].StartAnimationTime = time;
        animators[i].CurrentAnimationHash = animationHash;
    }
}
