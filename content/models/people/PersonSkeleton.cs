/*
 * Computes where the joints of a build are at rest and returns them as a Skeleton. Each bone is
 * stored at the number of its PersonBone, which is how LimbShape.At finds it again.
 */
namespace Streethaul.Content;

using static PersonBone;

/// <summary>Makes the skeleton of a build: places the 17 joints in its body.</summary>
static class PersonSkeleton
{
    public static Skeleton Of(PersonBuild build)
    {
        var bones = new Bone[17];
        Set(Hips, null, 0, build.HeightOf(0.96f));
        Set(Spine, Hips, 0, build.HeightOf(1.07f));
        Set(Chest, Spine, 0, build.HeightOf(1.21f));
        Set(Neck, Chest, 0, build.HeightOf(1.49f));
        Set(Head, Neck, 0, build.HeightOf(1.57f));
        AddArm(-1, LeftUpperArm);
        AddArm(1, RightUpperArm);
        AddLeg(-1, LeftThigh);
        AddLeg(1, RightThigh);
        return new Skeleton(bones);

        // The arm hangs straight down, so only the height changes from joint to joint. On the tall
        // build the shoulder is at 1.43 m, the elbow at 1.15 m and the wrist at 0.9 m.
        void AddArm(int side, PersonBone first)
        {
            var x = side * build.HalfShoulders;
            var shoulder = build.HeightOf(1.43f);
            Set(first, Chest, x, shoulder);
            Set(first + 1, first, x, shoulder - build.UpperArmLength);
            Set(first + 2, first + 1, x, shoulder - build.UpperArmLength - build.ForearmLength);
        }

        void AddLeg(int side, PersonBone first)
        {
            var x = side * build.HalfHips;
            Set(first, Hips, x, build.HipHeight);
            Set(first + 1, first, x, build.AnkleHeight + build.ShinLength);
            Set(first + 2, first + 1, x, build.AnkleHeight);
        }

        // Positions count from the ground, not from the parent. The hips have no parent and get
        // -1.
        void Set(PersonBone bone, PersonBone? parent, float x, float y) =>
            bones[(int)bone] = new Bone(bone.ToString(), parent is { } above ? (int)above : -1, new Vector3(x, y, 0));
    }
}
