namespace Streethaul.Sim.CrowdAnim;

/// <summary>The bones on which things can be carried.</summary>
public sealed class GPUAnimAttachmentData : AssetRecord
{
    /// <param name="BoneIndex">In the skeleton; -1 for none.</param>
    /// <param name="RotationOffset">Degrees about x, y and z.</param>
    public sealed record AttachmentData(string BoneName, int BoneIndex, Vector3 PositionOffset, Vector3 RotationOffset);

    public List<AttachmentData> Bones = [];

    public AttachmentData? TryToGetBoneData(string boneName) => Bones.Find(bone => bone.BoneName == boneName);
    public AttachmentData? TryToGetBoneData(int assetBoneIndex) => (uint)assetBoneIndex < (uint)Bones.Count ? Bones[assetBoneIndex] : null;
    public int GetAssetBoneIndex(string boneName) => Bones.FindIndex(bone => bone.BoneName == boneName);
}
