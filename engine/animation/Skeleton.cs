using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A joint of a <see cref="Skeleton"/>, named after what it moves.</summary>
/// <param name="Parent">Its number in the skeleton, -1 for the hips.</param>
/// <param name="RestPosition">Metres in the model's space, while the figure stands as its mesh was built.</param>
public readonly record struct Bone(string Name, int Parent, Vector3 RestPosition);

/// <summary>
/// The bones of a figure. Bone 0 is the hips, and every bone stands behind its parent. At rest all bones have the model's own axes, so a
/// bone's rotation says how far it has turned from there.
/// </summary>
public sealed class Skeleton(params Bone[] bones)
{
    public IReadOnlyList<Bone> Bones => bones;
    public int Count => bones.Length;

    /// <summary>One for each bone: takes a mesh that was built at rest into the bone's own space.</summary>
    public Matrix4x4[] BindPoses { get; } = Array.ConvertAll(bones, static bone => Matrix4x4.CreateTranslation(-bone.RestPosition));

    /// <summary>-1 for an unknown name.</summary>
    public int IndexOf(string name) => Array.FindIndex(bones, bone => bone.Name == name);

    /// <summary>Where each bone is in the model's space.</summary>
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
