using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A pose of a <see cref="Skeleton"/>.</summary>
public sealed class SkeletonPose
{
    /// <summary>The position of bone 0, in metres in the model's space.</summary>
    public Vector3 Hips;

    /// <summary>The rotation of each bone from the rest pose, relative to its parent.</summary>
    public readonly Quaternion[] Rotations;

    /// <summary>Creates the rest pose.</summary>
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

    /// <param name="bones">Tells for each bone whether it is moved; null moves all.</param>
    public void MoveTowards(SkeletonPose other, float share, bool[]? bones = null)
    {
        if (bones is null || bones[0])
            Hips = Vector3.Lerp(Hips, other.Hips, share);
        for (var i = 0; i < Rotations.Length; i++)
            if (bones is null || bones[i])
                Rotations[i] = Quaternion.Slerp(Rotations[i], other.Rotations[i], share);
    }

    /// <summary>
    /// Moves some bones towards the directions that they have in the other pose, seen from the figure and not from their parents. Only the
    /// topmost of these bones has to be corrected for that; the others follow it.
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
