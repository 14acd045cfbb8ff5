namespace Streethaul.Sim.Hybrid;

/// <summary>A bone as it lay.</summary>
readonly record struct BoneSnapshot(Transform Transform, Vector3 LocalPosition, Quaternion LocalRotation);

/// <summary>Takes bones from how somebody lies to how his animator has him get up. The animator places them first in each frame.</summary>
sealed class GetUpBlend
{
    readonly BoneSnapshot[] boneSnapshots;
    Vector3 positionOffset;
    Quaternion rotationOffset;

    /// <summary>How much the lying pose still counts, from 1 to 0.</summary>
    float currentBlendTime;

    public GetUpBlend(Transform hips)
    {
        var bones = new List<Transform>();
        Collect(hips, bones);
        boneSnapshots = [.. bones.Select(static bone => new BoneSnapshot(bone, default, default))];
    }

    Transform Hips => boneSnapshots[0].Transform;

    static void Collect(Transform bone, List<Transform> bones)
    {
        if (!bone.Object.IsActive)
            return;
        bones.Add(bone);
        foreach (var child in bone.Children)
            Collect(child, bones);
    }

    public void TakeSnapshots()
    {
        foreach (ref var bone in boneSnapshots.AsSpan())
            bone = new(bone.Transform, bone.Transform.LocalPosition, bone.Transform.LocalRotation);
    }

    /// <summary>The bones have the movement's first pose now; the hips lay as it is said here.</summary>
    public void Begin(Vector3 hips, Quaternion turn)
    {
        positionOffset = hips - Hips.Position;
        rotationOffset = Quaternion.Inverse(Hips.Rotation) * turn;
        currentBlendTime = 1;
        Apply();
    }

    public void Advance(float share)
    {
        if (currentBlendTime <= 0)
            return;
        currentBlendTime = MathF.Max(0, currentBlendTime - share);
        Apply();
    }

    void Apply()
    {
        Hips.Place(Hips.Position + positionOffset * currentBlendTime,
            Hips.Rotation * Quaternion.Slerp(Quaternion.Identity, rotationOffset, currentBlendTime));
        foreach (var (bone, position, rotation) in boneSnapshots.AsSpan(1))
        {
            bone.LocalPosition = Vector3.Lerp(bone.LocalPosition, position, currentBlendTime);
            bone.LocalRotation = Quaternion.Slerp(bone.LocalRotation, rotation, currentBlendTime);
        }
    }
}
