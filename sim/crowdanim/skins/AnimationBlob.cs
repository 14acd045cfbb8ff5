namespace Streethaul.Sim.CrowdAnim;

/// <summary>A clip as jobs read it.</summary>
public readonly record struct ClipBlobData(float ClipLength, float FrameRate, Vector2 FrameOffset, int FrameCount, float FrameStepInv);

/// <summary>A bone on which things are carried, in one clip.</summary>
/// <param name="BoneMatrices">Its place in the model's space at each frame.</param>
public sealed record AttachmentBoneBlobData(int BoneIndex, Vector3 PositionOffset, Quaternion RotationOffset, Matrix4x4[] BoneMatrices);

public readonly record struct AnimationEventBlobData(
    int FunctionHash,
    float FloatParam,
    int IntParam,
    float Time,
    string FunctionName,
    string StringParam);

/// <summary>One skin. What it has for each clip lies at the clip's index.</summary>
public sealed record SkinAnimationData(
    ClipBlobData[] Clips,
    int BoneCount,
    AttachmentBoneBlobData[][] AttachmentClips,
    AnimationEventBlobData[][] ClipEvents);

/// <summary>All clips of all skins, by skin index.</summary>
public sealed record AnimationBlob(SkinAnimationData[] SkinDataArray);

public struct AnimationBlobReference
{
    public AnimationBlob BlobRef;
}
