/*
 * Builds five clips for each weapon: carry, aim, kick, recover and reload. OfRevolver and
 * OfTommyGun only define the postures and the reload track, and Movements turns them into clips.
 * Kick, Recover and Reload start or end in the aimed posture, so that they join up with Aim.
 * Events in Kick and Reload name the methods of NpcBehaviourBase that belong to the shot and to
 * the end of reloading.
 */
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Clips for the arms of people with guns. Every movement exists for the revolver and for the tommy gun.</summary>
static class GunClips
{
    public const string Carry = "Carry", Aim = "Aim", Kick = "Kick", Recover = "Recover", Reload = "Reload";

    /// <summary>
    /// Two frames. Carry and Aim borrow this length, because they only hold a posture.
    /// </summary>
    const float KickTime = 2f / AnimationClip.FrameRate;

    /// <summary>
    /// Joins both names with a space, as in "Kick TommyGun". Code that looks up a clip has to use
    /// the same form.
    /// </summary>
    public static string NameOf(string movement, WeaponType weapon) => $"{movement} {weapon}";

    public static IEnumerable<AnimationClip> Of(PersonBuild build) => [.. OfRevolver(build), .. OfTommyGun(build)];

    static IEnumerable<AnimationClip> OfRevolver(PersonBuild build)
    {
        var standing = StandingClip.Start;
        var carried = standing.InOneHand(new(0.27f, 1.02f, 0.2f), new(38, 0, 0));
        var aimed = standing.InOneHand(new(0.09f, 1.42f, 0.5f), default);
        var kicked = standing.InOneHand(new(0.1f, 1.47f, 0.44f), new(-24, 2, 0));
        // Only the left arm is replaced, so the right hand keeps the gun where InOneHand put it.
        var drawnBack = standing.InOneHand(new(0.1f, 1.2f, 0.3f), new(-40, -20, 0)) with
        {
            LeftArm = GunArms.Holding(new(0.02f, 1.16f, 0.34f), new(0, 40, 0), -1)
        };
        // The left hand goes down to the left side here, and returns to the gun with the next
        // drawnBack.
        var filled = drawnBack with { LeftArm = GunArms.Holding(new(-0.14f, 0.98f, 0.16f), new(50, 20, 0), -1) };
        // The last argument has to equal the time of the last key, 1.6 s, so that the clip ends in
        // the aimed posture. The repeated drawnBack holds still from 0.9 to 1.2 s.
        return Movements(build, WeaponType.Revolver, carried, aimed, kicked, 0.3f,
            new PostureTrack(0, (0, aimed), (0.3f, drawnBack), (0.6f, filled), (0.9f, drawnBack), (1.2f, drawnBack), (1.6f, aimed)), 1.6f);
    }

    static IEnumerable<AnimationClip> OfTommyGun(PersonBuild build)
    {
        var standing = StandingClip.Start;
        var carried = standing.InBothHands(new(0.16f, 1.06f, 0.2f), new(24, -38, 0));
        var aimed = standing.InBothHands(new(0.09f, 1.29f, 0.3f), default);
        var kicked = standing.InBothHands(new(0.09f, 1.3f, 0.27f), new(-3, 0.6f, 0));
        var tilted = standing.InBothHands(new(0.1f, 1.22f, 0.26f), new(-24, -10, 20));
        // The gun stays tilted in the right hand while the left one leaves it, first down to the
        // side and then back up in filled.
        var reaching = tilted with { LeftArm = GunArms.Holding(new(-0.15f, 0.96f, 0.14f), new(50, 20, 0), -1) };
        var filled = tilted with { LeftArm = GunArms.Holding(new(0.07f, 1.18f, 0.36f), new(-24, 10, 0), -1) };
        return Movements(
            build,
            WeaponType.TommyGun,
            carried,
            aimed,
            kicked,
            0.1f,
            new PostureTrack(
                0,
                (0, aimed),
                (0.35f, tilted),
                (0.75f, reaching),
                (1.15f, filled),
                (1.35f, filled),
                (1.6f, tilted),
                (2, aimed)),
            2);
    }

    /// <param name="recovery">Seconds until the recoil of a shot is over.</param>
    static IEnumerable<AnimationClip> Movements(
        PersonBuild build,
        WeaponType weapon,
        Posture carried,
        Posture aimed,
        Posture kicked,
        float recovery,
        PostureTrack reload,
        float reloadTime)
    {
        // PersonClip.Of gets the bare movement as a name, so the frames move into a new clip whose
        // name includes the weapon.
        AnimationClip Clip(string movement, float seconds, PostureTrack track, params ClipEvent[] events) =>
            new(NameOf(movement, weapon), [.. PersonClip.Of(build, movement, seconds, track).Frames]) { Events = events };

        yield return Clip(Carry, KickTime, new PostureTrack(0, (0, carried), (KickTime, carried)));
        yield return Clip(Aim, KickTime, new PostureTrack(0, (0, aimed), (KickTime, aimed)));
        // The event is at 0, so the shot belongs to the first frame, before the gun jumps up.
        yield return Clip(
            Kick,
            KickTime,
            new PostureTrack(0, (0, aimed), (KickTime, kicked)),
            new ClipEvent(nameof(NpcBehaviourBase.ShootTrigger), 0));
        yield return Clip(Recover, recovery, new PostureTrack(0, (0, kicked), (recovery, aimed)));
        // The event is at the very end, so a reload that is cut short doesn't reach it.
        yield return Clip(Reload, reloadTime, reload, new ClipEvent(nameof(NpcBehaviourBase.StopRealoding), reloadTime));
    }
}
