namespace Streethaul.Content;

/// <summary>
/// Getting up after a fall. The hips begin over the person's place. Who lies on his back has his feet ahead of him, who lies on his belly has
/// them behind, so both end up looking ahead.
/// </summary>
static class GettingUpClips
{
    const float Length = 2.5f; // s

    /// <summary>Height of the hips above the ground while lying, seen from their height at rest.</summary>
    const float Lying = 0.12f - 0.96f;

    public static AnimationClip[] Of(PersonBuild build)
    {
        var standing = IdleClip.Start(build);
        return
        [
            PersonClip.Of(build, "GetUpFromBack", Length, FromBack(standing)),
            PersonClip.Of(build, "GetUpFromBelly", Length, FromBelly(standing)),
        ];
    }

    /// <summary>Sits up on the hands, draws the feet in, leans over them and rises; two small steps find the balance.</summary>
    static PostureTrack FromBack(Posture standing)
    {
        var (leftHand, rightHand) = (new Vector3(-0.3f, 0.045f, -0.38f), new Vector3(0.3f, 0.045f, -0.38f));
        var lying = new Posture
        {
            Hips = new(0, Lying, 0), HipsTurn = new(-90, 0, 0), ChestTurn = new(-88, 0, 0), HeadTurn = new(-84, 0, 0),
            LeftFoot = Flat(-0.13f, 0.85f, 0.09f, -68), RightFoot = Flat(0.13f, 0.85f, 0.09f, -68),
            LeftArm = new(4, 24, 0, 12, 0, leftHand), RightArm = new(4, 24, 0, 12, 0, rightHand),
        };
        var propped = lying with
        {
            HipsTurn = new(-58, 0, 0), ChestTurn = new(-42, 0, 0), HeadTurn = new(-12, 0, 0),
            LeftFoot = Flat(-0.13f, 0.72f, 0.08f, -30), RightFoot = Flat(0.13f, 0.45f),
            LeftArm = new(-30, 20, 0, 20, 1, leftHand), RightArm = new(-30, 20, 0, 20, 1, rightHand),
        };
        var seated = propped with
        {
            HipsTurn = new(-12, 0, 0), ChestTurn = new(14, 0, 0), HeadTurn = new(8, 0, 0), LeftFoot = Flat(-0.13f, 0.3f), RightFoot = Flat(0.13f, 0.3f),
            LeftArm = new(-20, 20, 0, 15, 0.4f, leftHand), RightArm = new(-20, 20, 0, 15, 0.4f, rightHand),
        };
        var crouching = seated with
        {
            Hips = new(0, -0.56f, 0.06f), HipsTurn = new(42, 0, 0), ChestTurn = new(62, 0, 0), HeadTurn = new(20, 0, 0),
            LeftArm = new(50, 10, 10, 30, 0, leftHand), RightArm = new(50, 10, 10, 30, 0, rightHand),
        };
        var rising = crouching with
        {
            Hips = new(0, -0.2f, 0.16f), HipsTurn = new(24, 0, 0), ChestTurn = new(36, 0, 0), HeadTurn = new(14, 0, 0), LeftArm = new(30, 12, 8, 24), RightArm = new(30, 12, 8, 24),
        };
        var steppingLeft = standing with
        {
            Hips = new(0.03f, -0.05f, 0.15f), ChestTurn = new(12, 0, 0), LeftFoot = Flat(-0.1f, 0.14f, 0.13f, 14), RightFoot = Flat(0.13f, 0.3f),
        };
        var steppingRight = standing with { Hips = new(-0.03f, -0.025f, 0.06f), RightFoot = Flat(0.11f, 0.13f, 0.13f, 14) };
        var between = steppingRight with { Hips = new(0, -0.035f, 0.1f), RightFoot = Flat(0.13f, 0.3f) };
        return new PostureTrack(0, (0, lying), (0.5f, propped), (0.95f, seated), (1.35f, crouching), (1.7f, rising), (1.92f, steppingLeft), (2.08f, between),
            (2.25f, steppingRight), (Length, standing));
    }

    /// <summary>Pushes up onto hands and knees, sets one foot forward, and rises over it.</summary>
    static PostureTrack FromBelly(Posture standing)
    {
        var (leftHand, rightHand) = (new Vector3(-0.27f, 0.045f, 0.44f), new Vector3(0.27f, 0.045f, 0.44f));
        var lying = new Posture
        {
            Hips = new(0, Lying, 0), HipsTurn = new(90, 0, 0), ChestTurn = new(88, 0, 0), HeadTurn = new(78, 0, 0),
            LeftFoot = Flat(-0.13f, -0.85f, 0.12f, 140), RightFoot = Flat(0.13f, -0.85f, 0.12f, 140),
            LeftArm = new(-30, 40, 0, 110, 1, leftHand), RightArm = new(-30, 40, 0, 110, 1, rightHand),
        };
        var pushing = lying with { Hips = new(0, Lying + 0.05f, -0.02f), HipsTurn = new(76, 0, 0), ChestTurn = new(58, 0, 0), HeadTurn = new(30, 0, 0) };
        var onAllFours = lying with
        {
            Hips = new(0, -0.46f, -0.06f), HipsTurn = new(78, 0, 0), ChestTurn = new(74, 0, 0), HeadTurn = new(40, 0, 0),
            LeftFoot = Flat(-0.12f, -0.45f, 0.125f, 130), RightFoot = Flat(0.12f, -0.45f, 0.125f, 130),
        };
        var kneeling = onAllFours with
        {
            Hips = new(0.02f, -0.42f, -0.1f), HipsTurn = new(36, 0, 0), ChestTurn = new(46, 0, 0), HeadTurn = new(20, 0, 0),
            LeftFoot = Flat(-0.11f, 0.1f), LeftArm = new(40, 10, 10, 50, 0, leftHand), RightArm = new(40, 14, 0, 20, 0.3f, rightHand),
        };
        var rising = standing with
        {
            Hips = new(-0.02f, -0.2f, 0), HipsTurn = new(20, 0, 0), ChestTurn = new(32, 0, 0), HeadTurn = new(10, 0, 0),
            LeftFoot = Flat(-0.11f, 0.1f), RightFoot = Flat(0.12f, -0.36f, 0.2f, 60),
        };
        var closing = standing with { Hips = new(-0.02f, -0.06f, 0.03f), ChestTurn = new(12, 0, 0), LeftFoot = Flat(-0.11f, 0.1f), RightFoot = Flat(0.11f, -0.1f, 0.14f, 20) };
        var standingWide = standing with { Hips = new(0.02f, -0.015f, 0.02f), LeftFoot = Flat(-0.1f, 0.06f, 0.11f, 8) };
        return new PostureTrack(0, (0, lying), (0.45f, pushing), (0.95f, onAllFours), (1.4f, kneeling), (1.8f, rising), (2.05f, closing), (2.28f, standingWide),
            (Length, standing));
    }

    static Foot Flat(float x, float z, float height = Sole.AnkleHeight, float heelLift = 0) => new(new(x, height, z), new(heelLift, MathF.Sign(x) * 8, 0));
}
