using System.Numerics;

namespace Streethaul.Engine;

/// <summary>How a <see cref="Skeleton"/> stands at one moment.</summary>
public sealed class SkeletonPose
{
    /// <summary>Where bone 0 is, metres in the model's space.</summary>
    public Vector3 Hips;

    /// <summary>One for each bone: its turn from the rest pose, in its parent's axes.</summary>
    public readonly Quaternion[] Rotations;

    /// <summary>The rest pose.</summary>
    public SkeletonPose(Skeleton skeleton)
    {
        Hips = skeleton.Bones[0].RestPosition;
        Rotations = new Quaternion[skeleton.Count];
        Array.Fill(Rotations, Quaternion.Identity);
    }
}
