using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A bone of a <see cref="Skeleton"/>.</summary>
/// <param name="Parent">The parent's index in the skeleton, or -1 for the hips.</param>
/// <param name="RestPosition">The position in the rest pose, in metres in the model's space.</param>
public readonly record struct Bone(string Name, int Parent, Vector3 RestPosition);

/// <summary>
/// The bones of a figure. Bone 0 is the hips, and every bone comes after its parent. In the rest pose, in which the mesh was built, all
/// bones have the model's own axes. So a bone's rotation is its difference from the rest pose.
/// </summary>
public sealed class Skeleton(params Bone[] bones)
{
    public IReadOnlyList<Bone> Bones => bones;
    public int Count => bones.Length;

    /// <summary>For each bone, the matrix from the mesh in its rest pose to the bone's own space.</summary>
    public Matrix4x4[] BindPoses { get; } = Array.ConvertAll(bones, static bone => Matrix4x4.CreateTranslation(-bone.RestPosition));

    /// <summary>The index of the bone with this name, or -1.</summary>
    public int IndexOf(string name) => Array.FindIndex(bones, bone => bone.Name == name);

    /// <summary>Calculates the matrix of each bone in the model's space.</summary>
    public void Place(SkeletonPose pose, Span<Matrix4x4> places)
    {
        for (var i = 0; i < bones.Length; i++)
        {
            var (_, parent, rest) = bones[i];
            places[i] = Matrix4x4.CreateFromQuaternion(pose.Rotations[i]);
            places[i].Translation = parent < 0 ? pose.Hips : rest - bones[parent].RestPosition;
            if (parent >= 0)
                places[i] *= places[parent];
        }
    }
}
