namespace Streethaul.Content;

/// <summary>The 17 bones of every person, in the order of the skeleton.</summary>
public enum PersonBone : byte
{
    Hips, Spine, Chest, Neck, Head,
    LeftUpperArm, LeftForearm, LeftHand,
    RightUpperArm, RightForearm, RightHand,
    LeftThigh, LeftShin, LeftFoot,
    RightThigh, RightShin, RightFoot,
}
