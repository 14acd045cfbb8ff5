/*
 * Turns movement states into hashes of clip names. Each hash property computes its hash again on
 * every read, so code that looks up often should call GetMovementHashes once, keep the array and
 * pass it to GetMovementAnimHash. The two lookups report a missing clip differently,
 * GetAnimationHash with 0 and GetMovementAnimHash with -1, so a caller must test for the value
 * that belongs to the one it uses.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>The names of the clips that every crowd skin has, and their hashes.</summary>
public static class PedestrianGPUAnimationsConstans
{
    /// <summary>
    /// The hashes are made from these texts, so changing one also changes its hash, and the clips
    /// of the skins have to be renamed with it.
    /// </summary>
    public const string
        Idle_Anim_Name = "Idle",
        Walking_Anim_Name = "Walking",
        Running_Anim_Name = "Running",
        Talking_Anim1_Name = "Talking1",
        Talking_Anim2_Name = "Talking2",
        Talking_Anim3_Name = "Talking3",
        SittingIn_Anim_Name = "StandToSit",
        SittingIdle_Anim_Name = "SittingIdle",
        SittingOut_Anim_Name = "SitToStand";

    public static int Idle_Anim_Hash => AnimUtils.StringToHash(Idle_Anim_Name);
    public static int Walking_Anim_Hash => AnimUtils.StringToHash(Walking_Anim_Name);
    public static int Running_Anim_Hash => AnimUtils.StringToHash(Running_Anim_Name);
    /// <summary>
    /// The state lookups cover only idle, walking and running. Code that wants a talking or sitting
    /// clip has to read its property directly.
    /// </summary>
    public static int Talking_Anim1_Hash => AnimUtils.StringToHash(Talking_Anim1_Name);
    public static int Talking_Anim2_Hash => AnimUtils.StringToHash(Talking_Anim2_Name);
    public static int Talking_Anim3_Hash => AnimUtils.StringToHash(Talking_Anim3_Name);
    public static int SittingIn_Anim_Hash => AnimUtils.StringToHash(SittingIn_Anim_Name);
    public static int SittingIdle_Anim_Hash => AnimUtils.StringToHash(SittingIdle_Anim_Name);
    public static int SittingOut_Anim_Hash => AnimUtils.StringToHash(SittingOut_Anim_Name);

    /// <summary>Returns 0 if the state has no clip.</summary>
    public static int GetAnimationHash(MovementState movementState) => movementState switch
    {
        MovementState.Idle => Idle_Anim_Hash,
        MovementState.Walking => Walking_Anim_Hash,
        MovementState.Running => Running_Anim_Hash,
        _ => 0,
    };

    /// <summary>The hashes for <see cref="GetMovementAnimHash"/>, so that they are calculated only once.</summary>
    public static int[] GetMovementHashes() => [Idle_Anim_Hash, Walking_Anim_Hash, Running_Anim_Hash];

    /// <summary>Returns -1 if the state has no clip.</summary>
    public static int GetMovementAnimHash(int[] hashes, MovementState movementState) =>
        movementState == MovementState.Default ? -1 : hashes[(int)movementState - 1];
}
