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

    public void Take(SkeletonPose other)
    {
        Hips = other.Hips;
        other.Rotations.CopyTo(Rotations, 0);
    }

    /// <param name="bones">Says for each bone whether it takes part; null for all.</param>
    public void MoveTowards(SkeletonPose other, float share, bool[]? bones = null)
    {
        if (bones is null || bones[0])
            Hips = Vector3.Lerp(Hips, other.Hips, share);
        for (var i = 0; i < Rotations.Length; i++)
            if (bones is null || bones[i])
                Rotations[i] = Quaternion.Slerp(Rotations[i], other.Rotations[i], share);
    }

    /// <summary>
    /// As the other pose has the bones in the figure's space. The first ones of those that take part turn for it, the others follow.
    /// </summary>
    internal void PointTowards(SkeletonPose other, float share, bool[] bones, Skeleton skeleton)
    {
        Span<Quaternion> own = stackalloc Quaternion[Rotations.Length], others = stackalloc Quaternion[Rotations.Length];
        for (var i = 0; i < Rotations.Length; i++)
        {
            var parent = skeleton.Bones[i].Parent;
            others[i] = parent < 0 ? other.Rotations[i] : others[parent] * other.Rotations[i];
            if (bones[i])
            {
                var isFirst = parent >= 0 && !bones[parent];
                var target = isFirst ? Quaternion.Inverse(own[parent]) * others[i] : other.Rotations[i];
                Rotations[i] = Quaternion.Slerp(Rotations[i], target, share);
            }
            own[i] = parent < 0 ? Rotations[i] : own[parent] * Rotations[i];
        }
    }
}
