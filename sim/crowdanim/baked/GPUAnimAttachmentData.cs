namespace Streethaul.Sim.CrowdAnim;

/// <summary>The bones that can carry objects.</summary>
public sealed class GPUAnimAttachmentData : AssetRecord
{
    /// <param name="BoneIndex">Index in the skeleton; -1 for none.</param>
    /// <param name="RotationOffset">Degrees about x, y and z.</param>
    public sealed record AttachmentData(string BoneName, int BoneIndex, Vector3 PositionOffset, Vector3 RotationOffset);

    public List<AttachmentData> Bones = [];

    /// <summary>
    /// Adds a bone, with the offset of carried objects from it. For a known bone, only the offsets change.
    /// Skins that are already in use keep their old offsets.
    /// </summary>
    public void AddBone(string boneName, int boneIndex, Vector3 positionOffset, Vector3 rotationOffset)
    {
        if (GetAssetBoneIndex(boneName) is >= 0 and var known)
            Bones[known] = Bones[known] with { PositionOffset = positionOffset, RotationOffset = rotationOffset };
        else
            Bones.Add(new(boneName, boneIndex, positionOffset, rotationOffset));
    }

    public void RemoveBone(string boneName)
    {
        if (GetAssetBoneIndex(boneName) is >= 0 and var known)
            Bones.RemoveAt(known);
    }

    public AttachmentData? TryToGetBoneData(string boneName) => Bones.Find(bone => bone.BoneName == boneName);
    public AttachmentData? TryToGetBoneData(int assetBoneIndex) => (uint)assetBoneIndex < (uint)Bones.Count ? Bones[assetBoneIndex] : null;
    public int GetAssetBoneIndex(string boneName) => Bones.FindIndex(bone => bone.BoneName == boneName);
}
