/*
 * Builds three looping clips as variations of the posture with which IdleClip starts. Values that
 * a key doesn't replace come from that posture, so the feet stay where they are in all three.
 * Explaining and Listening are plain tracks, while Laughing samples its track itself to lay a
 * quick shake over it.
 */
namespace Streethaul.Content;

/// <summary>Three clips for people who talk to each other.</summary>
static class TalkingClips
{
    const float Length = 4; // seconds

    public static AnimationClip[] Of(PersonBuild build)
    {
        var standing = IdleClip.Start(build);
        return [Explaining(build, standing), Listening(build, standing), Laughing(build, standing)];
    }

    /// <summary>The person shows a size with both hands, and then counts with one.</summary>
    static AnimationClip Explaining(PersonBuild build, Posture standing)
    {
        // Arms written with four angles have no Hang, so the hands line up with the forearms
        // instead of hanging as in standing.
        var start = standing with { LeftArm = new(12, 12, 20, 52), RightArm = new(20, 12, 16, 78), HeadTurn = new(4, 0, 0) };
        // A negative inward angle opens the forearms to the sides; near, at 34 and 30, brings them
        // together.
        var wide = start with
        {
            LeftArm = new(26, 20, -8, 80),
            RightArm = new(30, 22, -12, 84),
            ChestTurn = standing.ChestTurn + new Vector3(-2, 0, 0),
            HeadTurn = new(-4, 6, 0),
            Hips = standing.Hips + new Vector3(0.015f, 0, 0),
        };
        var near = start with
        {
            LeftArm = new(10, 10, 34, 66),
            RightArm = new(38, 10, 30, 96),
            ChestTurn = standing.ChestTurn + new Vector3(5, -6, 0),
            HeadTurn = new(9, -4, 0),
        };
        // Only the right arm and the head differ from near, so going back and forth between the
        // two beats the count.
        var point = near with { RightArm = new(46, 12, 4, 62), HeadTurn = new(1, 5, 3) };
        return PersonClip.Of(
            build,
            "Talking1",
            Length,
            new PostureTrack(
                Length,
                (0, start),
                (0.55f, wide),
                (0.95f, near),
                (1.35f, wide),
                (1.9f, start),
                (2.3f, near),
                (2.6f, point),
                (2.9f, near),
                (3.2f, point),
                (3.6f, near)));
    }

    /// <summary>The arms are folded, the weight is on one leg, and the head nods now and then.</summary>
    static AnimationClip Listening(PersonBuild build, Posture standing)
    {
        // The hips and their turn match those of IdleClip with all weight on the left leg.
        var folded = standing with
        {
            Hips = standing.Hips + new Vector3(-0.03f, -0.006f, 0),
            HipsTurn = new(0, 3, -3),
            ChestTurn = standing.ChestTurn + new Vector3(-2, 0, 2),
            LeftArm = new(24, 10, 62, 92),
            RightArm = new(16, 10, 66, 100),
            HeadTurn = new(1, 0, 5),
        };
        // Lowers the head by 12 degrees, from 1 to 13, while the body stays as it is.
        var nod = folded with { HeadTurn = new(13, 0, 4) };
        var leaning = folded with { ChestTurn = standing.ChestTurn + new Vector3(3, 4, 2), HeadTurn = new(5, 4, -5) };
        return PersonClip.Of(
            build,
            "Talking2",
            Length,
            new PostureTrack(
                Length,
                (0, folded),
                (0.6f, folded),
                (0.85f, nod),
                (1.1f, folded),
                (1.3f, nod),
                (1.6f, folded),
                (2.4f, leaning),
                (3.0f, leaning),
                (3.25f, nod),
                (3.6f, folded)));
    }

    /// <summary>The person throws back the head, and then bends forward with a hand on the belly. The shoulders shake.</summary>
    static AnimationClip Laughing(PersonBuild build, Posture standing)
    {
        const float shakes = 4.5f; // per second
        var start = standing with { LeftArm = new(10, 8, 40, 50), RightArm = new(14, 10, 20, 60), HeadTurn = new(2, 0, 0) };
        var back = start with
        {
            ChestTurn = standing.ChestTurn + new Vector3(-9, 0, 0),
            HeadTurn = new(-20, 5, 0),
            LeftArm = new(14, 8, 62, 84),
            RightArm = new(22, 16, 0, 88),
        };
        // The hips sink while the feet stay, so the solver bends the knees. The head's 20 degrees
        // are relative to the ground, so it bows with the chest rather than adding to it.
        var doubled = start with
        {
            Hips = standing.Hips + new Vector3(0, -0.03f, -0.05f),
            HipsTurn = new(8, 0, 0),
            ChestTurn = standing.ChestTurn + new Vector3(22, 5, 0),
            HeadTurn = new(20, 8, 0),
            LeftArm = new(6, 8, 64, 90),
            RightArm = new(34, 10, 40, 70),
        };
        var laugh = new PostureTrack(Length, (0, start), (0.6f, back), (1.3f, back), (2.0f, doubled), (2.6f, doubled), (3.3f, start));
        // The shake is gone by 3.3 s, when the track is back at start, and stays off until the
        // loop begins again at 4 s.
        var strength = new ClipCurve(Length, (0, 0), (0.5f, 1), (2.6f, 1), (3.3f, 0));
        return PersonClip.Of(build, "Talking3", (int)Length * AnimationClip.FrameRate, frame =>
        {
            var time = frame / (float)AnimationClip.FrameRate;
            var posture = laugh.At(time);
            // At 1.5 s the strength is 1 and the sine has done 6.75 turns, so shake is -1: the
            // chest goes back by 1.6 degrees and the head forward by as much.
            var shake = strength.At(time) * MathF.Sin(time * shakes * MathF.Tau);
            posture.ChestTurn.X += 1.6f * shake;
            posture.HeadTurn.X -= 1.6f * shake;
            return posture;
        });
    }
}
