namespace Streethaul.Sim.CrowdAnim;

/// <summary>The bones on which things can be carried.</summary>
public sealed class GPUAnimAttachmentData : AssetRecord
{
    /// <param name="BoneIndex">In the skeleton; -1 for none.</param>
    /// <param name="RotationOffset">Degrees about x, y and z.</param>
    public sealed record AttachmentData(string BoneName, int BoneIndex, Vector3 PositionOffset, Vector3 RotationOffset);

    public List<AttachmentData> Bones = [];

    /// <summary>
    /// Says where on a bone a carried thing sits. A bone that is there already only gets other offsets.
    /// Skins that are shown already keep theirs.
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
