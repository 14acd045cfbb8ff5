/*
 * Makes three clips out of postures that all start from the standing one. Neighbouring clips meet
 * in the same posture: StartFalling ends in the one with which Falling and Landing begin, and
 * Landing ends in the standing one. Landing also carries an event named after
 * NpcBehaviourBase.Landed.
 */
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Clips for stepping off an edge, falling, and landing with bent knees.</summary>
static class FallingClips
{
    /// <summary>
    /// A longer Landing lowers BalancedShare, now 0.35 / 0.8 = 0.4375, but leaves the event at 0.35
    /// s.
    /// </summary>
    const float Start = 0.2f, Loop = 0.6f, Landing = 0.8f; // seconds

    /// <summary>Seconds after which a landing person has regained balance.</summary>
    const float Balanced = 0.35f;

    /// <summary>Share of the landing clip after which the person can walk again.</summary>
    public const float BalancedShare = Balanced / Landing;

    public static IEnumerable<AnimationClip> Of(PersonBuild build)
    {
        var standing = StandingClip.Start;
        var falling = standing with
        {
            Hips = new(0, 0.02f, 0),
            HipsTurn = new(4, 6, 0),
            ChestTurn = new(10, 0, 0),
            HeadTurn = new(18, 0, 0),
            LeftFoot = new Foot(new(-0.15f, 0.3f, 0.2f), new(28, -4, 0)),
            RightFoot = new Foot(new(0.14f, 0.17f, -0.16f), new(38, 12, 0)),
            LeftArm = new Arm(30, 62, 0, 35),
            RightArm = new Arm(24, 66, 0, 35),
        };
        // The limbs move in opposition: the left foot sinks from 0.3 to 0.24 m while the right one
        // rises from 0.17 to 0.22 m.
        var paddling = falling with
        {
            LeftFoot = new Foot(new(-0.15f, 0.24f, 0.12f), new(32, -4, 0)),
            RightFoot = new Foot(new(0.14f, 0.22f, -0.08f), new(34, 12, 0)),
            LeftArm = new Arm(46, 52, 0, 30),
            RightArm = new Arm(10, 74, 0, 30),
        };
        var reaching = standing with
        {
            Hips = new(0, 0, 0),
            ChestTurn = new(12, 0, 0),
            HeadTurn = new(20, 0, 0),
            LeftArm = new Arm(20, 50, 0, 30),
            RightArm = new Arm(20, 50, 0, 30)
        };
        // The feet stay where they are in the standing posture, so hips that are 0.36 m lower bend
        // the knees.
        var crouched = standing with
        {
            Hips = new(0, -0.36f, -0.1f),
            HipsTurn = new(30, 6, 0),
            ChestTurn = new(44, 0, 0),
            HeadTurn = new(14, 0, 0),
            LeftArm = new Arm(40, 30, 0, 30),
            RightArm = new Arm(40, 30, 0, 30),
        };
        yield return PersonClip.Of(build, "StartFalling", Start, new PostureTrack(0, (0, standing), (Start, falling)));
        yield return PersonClip.Of(build, "Falling", Loop, new PostureTrack(Loop, (0, falling), (Loop / 2, paddling)));
        var landing = PersonClip.Of(
            build,
            "Landing",
            Landing,
            new PostureTrack(0, (0, falling), (0.12f, reaching), (Balanced, crouched), (Landing, standing)));
        // The clip is built again from the same frames, in order to attach the event.
        yield return new AnimationClip(landing.Name, [.. landing.Frames])
        {
            Events = [new ClipEvent(nameof(NpcBehaviourBase.Landed), Balanced)]
        };
    }
}
