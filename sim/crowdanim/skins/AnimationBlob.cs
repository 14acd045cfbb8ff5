namespace Streethaul.Sim.CrowdAnim;

/// <summary>The data of a clip that jobs need.</summary>
public readonly record struct ClipBlobData(float ClipLength, float FrameRate, Vector2 FrameOffset, int FrameCount, float FrameStepInv);

/// <summary>A bone that can carry objects, in one clip.</summary>
/// <param name="BoneMatrices">The bone's transform in model space for each frame.</param>
public sealed record AttachmentBoneBlobData(int BoneIndex, Vector3 PositionOffset, Quaternion RotationOffset, Matrix4x4[] BoneMatrices);

public readonly record struct AnimationEventBlobData(
    int FunctionHash,
    float FloatParam,
    int IntParam,
    float Time,
    string FunctionName,
    string StringParam);

/// <summary>The data of one skin. All arrays are indexed by clip.</summary>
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
