/*
 * Makes three clips from key postures that IdleClip and Sitting supply. StandToSit begins with the
 * posture in which SitToStand ends, and both meet SittingIdle in the same sitting posture, so the
 * clips join without a jump. In both movements the feet have reached their new place relative to
 * the person at MoveTime, when the simulation has finished its move. Sizes that must fit the bench
 * are divided by the build's leg scale, because PostureSolver multiplies by it.
 */
namespace Streethaul.Content;

/// <summary>
/// Clips for sitting down on a bench, sitting, and getting up. Meanwhile the simulation moves the person back onto the seat or forward
/// again. The clips move the feet the other way, so that they stay in place on the ground.
/// </summary>
static class SittingClips
{
    /// <summary>Distance in metres by which the simulation moves the person onto the seat.</summary>
    const float SeatDistance = 0.4f;

    /// <summary>Seconds that this movement takes.</summary>
    const float MoveTime = 0.4f;

    const float Length = 1.3f, Rest = 6; // seconds
    const float SeatHeight = 0.5f; // metres

    public static AnimationClip[] Of(PersonBuild build)
    {
        var standing = IdleClip.Start(build);
        var sitting = Sitting(build);
        return
        [
            PersonClip.Of(build, "StandToSit", Length, SittingDown(standing, sitting, build)),
            PersonClip.Of(build, "SittingIdle", Rest, Resting(sitting)),
            PersonClip.Of(build, "SitToStand", Length, GettingUp(standing, sitting, build)),
        ];
    }

    static Posture Sitting(PersonBuild build)
    {
        var thigh = 0.085f * build.Girth;
        // Height of the hips above the ground before scaling: with girth and leg scale 1 it is
        // 0.585, and the offset below becomes 0.585 - 0.92 = -0.335.
        var hips = (SeatHeight + thigh) / build.Legs;
        // A person with short legs touches the ground only with the toes.
        var heelLift = MathF.Max(0, 1 - build.Legs) * 180;
        // A leg scale of 0.95 lifts the heel by 9 degrees, and the foot rests on the ball; 0.9
        // gives 18, which is past the roll to the tip at about 12.
        var ankle = new Vector3(0.11f, 0, SeatDistance / build.Legs) + Sole.AnkleOver(heelLift, 0);
        var wrist = new Vector3(0.11f, hips + 0.08f, 0.2f);
        return new Posture
        {
            Hips = new(0, hips - 0.92f, 0),
            HipsTurn = new(-9, 0, 0),
            ChestTurn = new(build.Stoop + 2, 0, 0),
            HeadTurn = new(3, 0, 0),
            LeftFoot = new Foot(ankle with { X = -ankle.X }, new(heelLift, -9, 0)),
            RightFoot = new Foot(ankle, new(heelLift, 9, 0)),
            LeftArm = new Arm(18, 12, 14, 62, Hold: 1, Held: wrist with { X = -wrist.X }),
            RightArm = new Arm(18, 12, 14, 62, Hold: 1, Held: wrist),
        };
    }

    static PostureTrack Resting(Posture sitting)
    {
        var breathing = sitting with { ChestTurn = sitting.ChestTurn + new Vector3(-2, 0, 0) };
        // Head and chest are both relative to the ground, so the head turns 30 degrees against the
        // chest.
        var lookingRight = breathing with { HeadTurn = new(2, 38, 0), ChestTurn = sitting.ChestTurn + new Vector3(0, 8, 0) };
        var lookingLeft = sitting with { HeadTurn = new(0, -30, 0), ChestTurn = sitting.ChestTurn + new Vector3(-1, -5, 0) };
        return new PostureTrack(
            Rest,
            (0, sitting),
            (0.8f, breathing),
            (1.5f, lookingRight),
            (2.4f, lookingRight),
            (3.2f, sitting),
            (4f, lookingLeft),
            (4.8f, lookingLeft),
            (5.5f, sitting));
    }

    static PostureTrack SittingDown(Posture standing, Posture sitting, PersonBuild build)
    {
        var bowed = Between(standing, sitting, 0.4f) with
        {
            Hips = new(0, -0.17f, 0.17f),
            HipsTurn = new(26, 0, 0),
            ChestTurn = new(40 + build.Stoop, 0, 0),
            HeadTurn = new(16, 0, 0),
            LeftArm = new(28, 10, 10, 30),
            RightArm = new(28, 10, 10, 30),
        };
        // The person is now 0.4 m farther back, so the feet must be that far ahead to stay on
        // their spot.
        bowed.LeftFoot = sitting.LeftFoot;
        bowed.RightFoot = sitting.RightFoot;
        var landed = sitting with { ChestTurn = new(24 + build.Stoop, 0, 0), HipsTurn = new(8, 0, 0), HeadTurn = new(10, 0, 0) };
        return new PostureTrack(0, (0, standing), (MoveTime, bowed), (0.95f, landed), (Length, sitting));
    }

    static PostureTrack GettingUp(Posture standing, Posture sitting, PersonBuild build)
    {
        // Starting from standing puts the feet back under the person, who has moved 0.4 m forward
        // by then. The hips are still 0.24 behind, so over the ground they have come only 0.16 m
        // at leg scale 1.
        var bowed = standing with
        {
            Hips = sitting.Hips + new Vector3(0, 0.05f, -0.24f),
            HipsTurn = new(34, 0, 0),
            ChestTurn = new(46 + build.Stoop, 0, 0),
            HeadTurn = new(14, 0, 0),
            LeftArm = new(34, 10, 10, 40),
            RightArm = new(34, 10, 10, 40),
        };
        var rising = standing with
        {
            Hips = new(0, -0.12f, -0.09f),
            HipsTurn = new(16, 0, 0),
            ChestTurn = new(24 + build.Stoop, 0, 0),
            HeadTurn = new(6, 0, 0)
        };
        return new PostureTrack(0, (0, sitting), (MoveTime, bowed), (0.85f, rising), (Length, standing));
    }

    static Posture Between(Posture from, Posture to, float t) => new PostureTrack(0, (0, from), (1, to)).At(t);
}
