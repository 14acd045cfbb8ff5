/*
 * Collects a goal for each foot and bends the legs once the layers have made the pose. Reach uses
 * the goals and then clears them, so they must be set again for each update. It changes only
 * rotations in the pose, which the animator copies to the bones afterwards.
 */
using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// The values are indices into goals and feet, so their order must match the bones listed there.
/// </summary>
public enum FootSide
{
    Left,
    Right,
}

/// <summary>Moves a figure's feet to given positions, such as the pedals of a car, and bends the legs to match.</summary>
sealed class FootGoals(Skeleton skeleton)
{
    readonly (Vector3 Place, float Weight)[] goals = new (Vector3, float)[2];
    readonly int[] feet = [skeleton.IndexOf("LeftFoot"), skeleton.IndexOf("RightFoot")];

    /// <param name="position">The position of the ankle, in the figure's space.</param>
    public void Set(FootSide side, Vector3 position, float weight) => goals[(int)side] = (position, weight);

    public void Reach(SkeletonPose pose)
    {
        for (var side = 0; side < goals.Length; side++)
            if (goals[side].Weight > 0 && feet[side] >= 0)
                Reach(pose, feet[side], goals[side].Place, goals[side].Weight);
        Array.Clear(goals);
    }

    void Reach(SkeletonPose pose, int foot, Vector3 goal, float weight)
    {
        Span<Matrix4x4> places = stackalloc Matrix4x4[skeleton.Count];
        skeleton.Place(pose, places);
        var shin = skeleton.Bones[foot].Parent;
        var thigh = skeleton.Bones[shin].Parent;
        var hip = places[thigh].Translation;
        var knee = places[shin].Translation;
        var ankle = places[foot].Translation;
        // Taken before the leg bends, so that the foot can keep its direction in the figure's
        // space.
        var footTurn = Quaternion.CreateFromRotationMatrix(places[foot]);
        var above = Quaternion.CreateFromRotationMatrix(places[skeleton.Bones[thigh].Parent]);
        var toKnee = Vector3.Transform(new Vector3(0, 0.7f, 1), above);
        var leg = TwoBones.Reach(
            hip,
            Vector3.Lerp(ankle, goal, weight),
            Vector3.Distance(hip, knee),
            Vector3.Distance(knee, ankle),
            toKnee,
            bendsForward: true);
        // The new rotations are in the figure's space but the pose stores them relative to the
        // parent, so the parent's rotation is removed from each.
        pose.Rotations[thigh] = Quaternion.Inverse(above) * leg.Upper;
        pose.Rotations[shin] = Quaternion.Inverse(leg.Upper) * leg.Lower;
        pose.Rotations[foot] = Quaternion.Inverse(leg.Lower) * footTurn;
    }
}
