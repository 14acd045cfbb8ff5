namespace Streethaul.Sim.Hybrid;

/// <summary>The pose of one bone when the character began to get up.</summary>
readonly record struct BoneSnapshot(Transform Transform, Vector3 LocalPosition, Quaternion LocalRotation);

/// <summary>Blends a ragdoll's bones from the lying pose into the animation of getting up, after the animator has placed them.</summary>
sealed class GetUpBlend
{
    readonly BoneSnapshot[] boneSnapshots;
    Vector3 positionOffset;
    Quaternion rotationOffset;

    /// <summary>The weight of the lying pose, from 1 to 0.</summary>
    float lyingShare;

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

    /// <summary>Starts the blend. The bones must already have the animation's first pose.</summary>
    /// <param name="hips">Where the hips lay.</param>
    /// <param name="hipsRotation">How the hips lay.</param>
    public void Begin(Vector3 hips, Quaternion hipsRotation)
    {
        positionOffset = hips - Hips.Position;
        rotationOffset = Quaternion.Inverse(Hips.Rotation) * hipsRotation;
        lyingShare = 1;
        Apply();
    }

    public void Advance(float share)
    {
        if (lyingShare <= 0)
            return;
        lyingShare = MathF.Max(0, lyingShare - share);
        Apply();
    }

    void Apply()
    {
        Hips.Place(Hips.Position + positionOffset * lyingShare,
            Hips.Rotation * Quaternion.Slerp(Quaternion.Identity, rotationOffset, lyingShare));
        foreach (var (bone, position, rotation) in boneSnapshots.AsSpan(1))
        {
            bone.LocalPosition = Vector3.Lerp(bone.LocalPosition, position, lyingShare);
            bone.LocalRotation = Quaternion.Slerp(bone.LocalRotation, rotation, lyingShare);
        }
    }
}
