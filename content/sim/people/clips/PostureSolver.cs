/*
 * Builds a skeleton's pose from a posture in two stages. First, places and turns receive the
 * bones' positions and rotations relative to the person: the trunk, then the arms that start at
 * the chest and the legs that start at the hips. Then ToPose converts the rotations to ones
 * relative to the parent bones. Each call of Solve writes over the same two arrays, so a solver
 * can't work on two postures at once.
 */
namespace Streethaul.Content;

using static PersonBone;

/// <summary>Calculates the rotations of a build's bones for a posture.</summary>
sealed class PostureSolver(PersonBuild build)
{
    readonly Skeleton skeleton = build.Skeleton;
    readonly Vector3[] places = new Vector3[build.Skeleton.Count];
    readonly Quaternion[] turns = new Quaternion[build.Skeleton.Count];

    public SkeletonPose Solve(in Posture posture)
    {
        PlaceTrunk(posture);
        PlaceArm(posture.LeftArm, LeftUpperArm, -1);
        PlaceArm(posture.RightArm, RightUpperArm, 1);
        PlaceLeg(posture.LeftFoot, LeftThigh);
        PlaceLeg(posture.RightFoot, RightThigh);
        return ToPose();
    }

    void PlaceTrunk(in Posture posture)
    {
        var hips = Rotations.Euler(posture.HipsTurn);
        var chest = Rotations.Euler(posture.ChestTurn);
        var head = Rotations.Euler(posture.HeadTurn);
        // Set would start from a parent's place, so the hips, which are the root, are written
        // directly.
        places[(int)Hips] = skeleton.Bones[(int)Hips].RestPosition + posture.Hips * build.Legs;
        turns[(int)Hips] = hips;
        Set(Spine, Quaternion.Slerp(hips, chest, 0.5f));
        Set(Chest, chest);
        Set(Neck, Quaternion.Slerp(chest, head, 0.5f));
        Set(Head, head);
    }

    void PlaceArm(in Arm arm, PersonBone first, int side)
    {
        var raised = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Rotations.Radians(side * arm.Out));
        var swung = Quaternion.CreateFromAxisAngle(Vector3.UnitX, Rotations.Radians(-arm.Forward));
        var turned = Rotations.Yaw(-side * arm.Inward);
        // The rightmost turn acts first: inward, then forward, then out, then with the chest.
        Set(first, turns[(int)Chest] * raised * swung * turned);
        var forearm = first + 1;
        var hand = first + 2;
        Set(forearm, turns[(int)first] * Quaternion.CreateFromAxisAngle(Vector3.UnitX, Rotations.Radians(-arm.Bend)));
        Set(hand, Quaternion.Slerp(turns[(int)forearm], Rotations.Yaw(-side * arm.Inward), arm.Hang));
        if (arm.Hold <= 0)
            return;

        var shoulder = places[(int)first];
        var wrist = Vector3.Lerp(places[(int)hand], arm.Held * build.Legs, arm.Hold);
        // The elbow keeps to the side where the angles put it, so the angles matter even for a
        // held hand.
        var toElbow = places[(int)forearm] - (shoulder + places[(int)hand]) / 2;
        var held = TwoBones.Reach(shoulder, wrist, build.UpperArmLength, build.ForearmLength, toElbow, bendsForward: false);
        Set(first, held.Upper);
        Set(forearm, held.Lower);
        Set(hand, Quaternion.Slerp(held.Lower, Quaternion.Slerp(PalmDown(side), Rotations.Euler(arm.Points) * Fist, arm.Fist), arm.Hold));
    }

    void PlaceLeg(in Foot foot, PersonBone first)
    {
        var hips = turns[(int)Hips];
        // Only finds the place of the hip joint. The turn is replaced once the leg's reach is
        // known.
        Set(first, hips);
        // The knee points forward and a little up, because a knee drawn to the chest is above the line from hip to ankle.
        var toKnee = Vector3.Transform(new Vector3(0, 0.7f, 1), hips * Rotations.Yaw(foot.Turn.Y / 2));
        var leg = TwoBones.Reach(
            places[(int)first],
            foot.Ankle * build.Legs,
            build.ThighLength,
            build.ShinLength,
            toKnee,
            bendsForward: true);
        Set(first, leg.Upper);
        Set(first + 1, leg.Lower);
        // The foot keeps its own turn to the ground, however the shin leans.
        Set(first + 2, Rotations.Euler(foot.Turn));
    }

    void Set(PersonBone bone, Quaternion turn)
    {
        // Bones must be set from parent to child, because this reads the parent's place and turn;
        // in the wrong order they would still be those of the last posture.
        var (_, parent, rest) = skeleton.Bones[(int)bone];
        places[(int)bone] = places[parent] + Vector3.Transform(rest - skeleton.Bones[parent].RestPosition, turns[parent]);
        turns[(int)bone] = turn;
    }

    SkeletonPose ToPose()
    {
        var pose = new SkeletonPose(skeleton) { Hips = places[(int)Hips] };
        pose.Rotations[0] = turns[0];
        // Takes the parent's turn out: 50 degrees on a parent at 30, about the same axis, leaves
        // 20.
        for (var i = 1; i < turns.Length; i++)
            pose.Rotations[i] = Quaternion.Normalize(Quaternion.Inverse(turns[skeleton.Bones[i].Parent]) * turns[i]);
        return pose;
    }

    /// <summary>Rotation of a hand that lies flat with the fingers ahead.</summary>
    static Quaternion PalmDown(int side) => Rotations.Euler(-90, 0, 0) * Rotations.Yaw(side * 90);

    /// <summary>Rotation from a hanging hand to one that points ahead.</summary>
    public static readonly Quaternion Fist = Rotations.Euler(-90, 0, 0);
}
