namespace Streethaul.Sim.CrowdAnim;

/// <summary>A clip as jobs read it.</summary>
public readonly record struct ClipBlobData(float ClipLength, float FrameRate, Vector2 FrameOffset, int FrameCount, float FrameStepInv);

public sealed record SkinAnimationData(ClipBlobData[] Clips, int BoneCount);

/// <summary>All clips of all skins, by skin index.</summary>
public sealed record AnimationBlob(SkinAnimationData[] SkinDataArray);

public struct AnimationBlobReference
{
    public AnimationBlob BlobRef;
}
