namespace Streethaul.Content;

/// <summary>
/// Clips for getting up after a fall. The hips begin above the person's position. For a person on the back, the feet are in front of the
/// hips, and for one on the belly, behind them. So both face forward when they stand.
/// </summary>
static class GettingUpClips
{
    const float Length = 2.5f; // seconds
    const float HandHeight = 0.045f; // metres from the ground to the wrist

    public static AnimationClip[] Of(PersonBuild build)
    {
        var standing = IdleClip.Start(build);
        // The hips' offset from their height while standing. It is negative, and in metres for the slim man, as in all postures.
        var lying = (0.125f * MathF.Sqrt(build.Belly) - build.HeightOf(0.96f)) / build.Legs;
        return
        [
            Clip(build, "GetUpFromBack", FromBack(standing, lying)),
            Clip(build, "GetUpFromBelly", FromBelly(standing, lying)),
        ];
    }

    static AnimationClip Clip(PersonBuild build, string name, PostureTrack track) =>
        PersonClip.Of(build, name, (int)(Length * AnimationClip.FrameRate), frame =>
        {
            var posture = track.At(frame / (float)AnimationClip.FrameRate);
            posture.LeftFoot = AboveGround(posture.LeftFoot);
            posture.RightFoot = AboveGround(posture.RightFoot);
            return posture;
        });

    /// <summary>Lifts a foot that would dip into the ground, because it turns while it moves.</summary>
    static Foot AboveGround(Foot foot) =>
        foot with { Ankle = foot.Ankle with { Y = MathF.Max(foot.Ankle.Y, Sole.AnkleOver(foot.Turn.X).Y) } };

    /// <summary>
    /// The person sits up with the hands on the ground, draws in the feet, leans over them and rises. Two small steps restore the balance.
    /// </summary>
    static PostureTrack FromBack(Posture standing, float hipsOnGround)
    {
        var lying = new Posture
        {
            Hips = new(0, hipsOnGround, 0), HipsTurn = new(-90, 0, 0), ChestTurn = new(-88, 0, 0), HeadTurn = new(-86, 0, 0),
            LeftFoot = Flat(-0.13f, 0.86f, 0.09f, -68), RightFoot = Flat(0.13f, 0.86f, 0.09f, -68),
            LeftArm = Propping(-0.34f, 0), RightArm = Propping(0.34f, 0),
        };
        var propped = lying with
        {
            HipsTurn = new(-58, 0, 0),
            ChestTurn = new(-42, 0, 0),
            HeadTurn = new(-12, 0, 0),
            LeftFoot = Flat(-0.13f, 0.72f, 0.08f, -30),
            RightFoot = Flat(0.13f, 0.45f),
            LeftArm = Propping(-0.32f, -0.36f),
            RightArm = Propping(0.32f, -0.36f),
        };
        var seated = propped with
        {
            HipsTurn = new(-12, 0, 0),
            ChestTurn = new(8, 0, 0),
            HeadTurn = new(8, 0, 0),
            LeftFoot = Flat(-0.13f, 0.3f),
            RightFoot = Flat(0.13f, 0.3f),
            LeftArm = Propping(-0.3f, -0.2f),
            RightArm = Propping(0.3f, -0.2f),
        };
        var reaching = seated with
        {
            Hips = new(0, hipsOnGround + 0.08f, 0.02f),
            HipsTurn = new(16, 0, 0),
            ChestTurn = new(40, 0, 0),
            HeadTurn = new(14, 0, 0),
            LeftArm = new(70, 14, 10, 70),
            RightArm = new(70, 14, 10, 70),
        };
        var crouching = reaching with
        {
            Hips = new(0, -0.5f, 0.08f),
            HipsTurn = new(42, 0, 0),
            ChestTurn = new(60, 0, 0),
            HeadTurn = new(20, 0, 0),
            LeftArm = new(90, 10, 10, 40),
            RightArm = new(90, 10, 10, 40),
        };
        var rising = crouching with
        {
            Hips = new(0, -0.2f, 0.16f),
            HipsTurn = new(24, 0, 0),
            ChestTurn = new(36, 0, 0),
            HeadTurn = new(14, 0, 0),
            LeftArm = new(36, 12, 8, 24),
            RightArm = new(36, 12, 8, 24),
        };
        var steppingLeft = standing with
        {
            Hips = new(0.03f, -0.05f, 0.15f),
            ChestTurn = new(12, 0, 0),
            LeftFoot = Flat(-0.1f, 0.14f, 0.13f, 14),
            RightFoot = Flat(0.13f, 0.3f),
        };
        var between = standing with { Hips = new(0, -0.035f, 0.1f), RightFoot = Flat(0.13f, 0.3f) };
        var steppingRight = standing with { Hips = new(-0.03f, -0.025f, 0.06f), RightFoot = Flat(0.11f, 0.13f, 0.13f, 14) };
        return new PostureTrack(
            0,
            (0, lying),
            (0.5f, propped),
            (0.85f, seated),
            (1.1f, reaching),
            (1.4f, crouching),
            (1.7f, rising),
            (1.92f, steppingLeft),
            (2.08f, between),
            (2.25f, steppingRight),
            (Length, standing));
    }

    /// <summary>The person pushes up onto hands and knees, sets one foot forward, and rises over it.</summary>
    static PostureTrack FromBelly(Posture standing, float hipsOnGround)
    {
        var lying = new Posture
        {
            Hips = new(0, hipsOnGround, 0), HipsTurn = new(90, 0, 0), ChestTurn = new(90, 0, 0), HeadTurn = new(80, 0, 0),
            LeftFoot = Flat(-0.13f, -0.88f, 0.11f, 140), RightFoot = Flat(0.13f, -0.88f, 0.11f, 140),
            LeftArm = Pushing(-0.29f, 0.32f), RightArm = Pushing(0.29f, 0.32f),
        };
        var pushing = lying with
        {
            Hips = new(0, hipsOnGround + 0.05f, -0.03f),
            HipsTurn = new(80, 0, 0),
            ChestTurn = new(64, 0, 0),
            HeadTurn = new(30, 0, 0)
        };
        var onAllFours = lying with
        {
            Hips = new(0, -0.45f, -0.34f),
            HipsTurn = new(80, 0, 0),
            ChestTurn = new(82, 0, 0),
            HeadTurn = new(45, 0, 0),
            LeftArm = Pushing(-0.25f, 0.22f),
            RightArm = Pushing(0.25f, 0.22f),
        };
        var kneeling = onAllFours with
        {
            Hips = new(0.02f, -0.42f, -0.16f),
            HipsTurn = new(36, 0, 0),
            ChestTurn = new(46, 0, 0),
            HeadTurn = new(20, 0, 0),
            LeftFoot = Flat(-0.1f, 0.03f),
            RightFoot = Flat(0.12f, -0.6f, 0.2f, 95),
            LeftArm = new(60, 10, 10, 50),
            RightArm = new(44, 14, 0, 30),
        };
        var rising = standing with
        {
            Hips = new(-0.02f, -0.2f, -0.05f),
            HipsTurn = new(20, 0, 0),
            ChestTurn = new(32, 0, 0),
            HeadTurn = new(10, 0, 0),
            RightFoot = Flat(0.12f, -0.42f, 0.2f, 62),
        };
        var closing =
            standing with { Hips = new(-0.03f, -0.05f, 0), ChestTurn = new(12, 0, 0), RightFoot = Flat(0.11f, -0.12f, 0.14f, 20) };
        return new PostureTrack(
            0,
            (0, lying),
            (0.45f, pushing),
            (0.95f, onAllFours),
            (1.4f, kneeling),
            (1.85f, rising),
            (2.15f, closing),
            (Length, standing));
    }

    /// <summary>The hand is on the ground, and the elbow points outwards.</summary>
    static Arm Propping(float x, float z) => new(-10, 24, 75, 30, Hold: 1, Held: new(x, HandHeight, z));

    /// <summary>The hand is on the ground, and the elbow points up and outwards.</summary>
    static Arm Pushing(float x, float z) => new(-30, 40, 0, 110, Hold: 1, Held: new(x, HandHeight, z));

    static Foot Flat(float x, float z, float height = Sole.AnkleHeight, float heelLift = 0) =>
        new(new(x, height, z), new(heelLift, MathF.Sign(x) * 8, 0));
}
