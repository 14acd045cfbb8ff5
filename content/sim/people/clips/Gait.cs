namespace Streethaul.Content;

/// <summary>
/// A way of going on two feet. The feet come first: each rolls over the ground, which moves back at the
/// clip's speed, and swings to its next place. Knees follow from that. A foot's phase runs from 0, where
/// its heel lands, to 1. Metres and seconds are the slim man's; shorter legs step faster.
/// </summary>
sealed record Gait
{
    public static readonly Gait Walking = new()
    {
        Speed = 1.4f, Cycle = 1.0667f, Standing = 0.6f, Over = 0.25f, Passing = 0.285f, Landing = 0.335f, Apart = 0.05f, ToesOut = 7,
        HeelLift = new Curve(
            1, (0, -18), (0.08f, 0), (0.37f, 0), (0.48f, 20), (0.6f, 57), (0.66f, 62), (0.78f, 34), (0.89f, -5), (0.96f, -18)),
        Clearance = new Curve(0, (0.55f, -0.02f), (0.6f, 0), (0.65f, 0.02f), (0.78f, 0.024f), (0.9f, 0.035f), (1, 0), (1.05f, -0.02f)),
        HipsHeight = -0.035f, Rise = 0.02f, Shift = 0.02f, HipsYaw = 5, Drop = 4, ChestYaw = 5, Lean = 2,
        ArmMiddle = -8, ArmSwing = 20, ElbowMiddle = 27, ElbowSwing = 13, ArmsOut = 6, ArmsInward = 5, HandsHang = Posture.HandsHang,
    };

    public static readonly Gait Running = new()
    {
        Speed = 3.2f, Cycle = 0.7f, Standing = 0.35f, Over = 0.14f, Passing = 0.14f, Landing = 0.225f, Apart = 0.03f, ToesOut = 4,
        HeelLift = new Curve(
            1, (0, -8), (0.05f, 0), (0.16f, 0), (0.25f, 22), (0.35f, 58), (0.52f, 100), (0.66f, 78), (0.86f, 4), (0.95f, -8)),
        Clearance = new Curve(0, (0.3f, -0.04f), (0.35f, 0), (0.55f, 0.17f), (0.75f, 0.12f), (0.9f, 0.07f), (1, 0), (1.05f, -0.03f)),
        HipsHeight = -0.05f, Rise = -0.035f, Shift = 0.01f, HipsYaw = 8, Drop = 4, ChestYaw = 10, Lean = 8,
        ArmMiddle = -6, ArmSwing = 34, ElbowMiddle = 85, ElbowSwing = 12, ArmsOut = 9, ArmsInward = 20, HandsHang = 0,
    };

    /// <summary>Metres a second, the same for all builds.</summary>
    public required float Speed { get; init; }

    /// <summary>Seconds for two steps.</summary>
    public required float Cycle { get; init; }

    /// <summary>The part of the cycle for which a foot bears weight.</summary>
    public required float Standing { get; init; }

    /// <summary>Foot phases at which the hips are right over the standing foot, and at which the other foot passes it.</summary>
    public required float Over { get; init; }
    public required float Passing { get; init; }

    /// <summary>
    /// Metres from the hips ahead to where the flat foot's ankle will be when the heel lands, and from the middle to the side.
    /// </summary>
    public required float Landing { get; init; }
    public required float Apart { get; init; }
    public required float ToesOut { get; init; }

    /// <summary>Degrees by foot phase; negative lifts the toes.</summary>
    public required Curve HeelLift { get; init; }

    /// <summary>
    /// Metres from the ground to the lowest point of the swinging shoe. It leaves and meets the ground quickly, or it would scrape.
    /// </summary>
    public required Curve Clearance { get; init; }

    /// <summary>Metres above the upright stance: in the middle, and what is added over the standing foot.</summary>
    public required float HipsHeight { get; init; }
    public required float Rise { get; init; }

    /// <summary>Metres towards the standing foot.</summary>
    public required float Shift { get; init; }

    /// <summary>Degrees: with the swinging leg, down on its side, against it, and forward.</summary>
    public required float HipsYaw { get; init; }
    public required float Drop { get; init; }
    public required float ChestYaw { get; init; }
    public required float Lean { get; init; }

    public required float ArmMiddle { get; init; }
    public required float ArmSwing { get; init; }
    public required float ElbowMiddle { get; init; }
    public required float ElbowSwing { get; init; }
    public required float ArmsOut { get; init; }
    public required float ArmsInward { get; init; }
    public required float HandsHang { get; init; }

    /// <summary>Arms follow the legs a little late.</summary>
    const float ArmDelay = 0.04f;

    /// <summary>Starts and ends with the feet passing each other.</summary>
    public AnimationClip ClipFor(PersonBuild build, string name) => PersonClip.Of(build, name, FramesFor(build), frame => At(frame, build));

    public int FramesFor(PersonBuild build) => (int)MathF.Round(Cycle * build.Legs * AnimationClip.FrameRate);

    public Posture At(int frame, PersonBuild build)
    {
        var frames = FramesFor(build);
        return At(frame / (float)frames + Passing, Speed * frames / AnimationClip.FrameRate / build.Legs, build);
    }

    /// <param name="phase">Of the left foot.</param>
    Posture At(float phase, float stride, PersonBuild build)
    {
        var overLeft = Wave(phase - Over);
        var leftAhead = Wave(phase);
        return new Posture
        {
            Hips = new(-Shift * overLeft, HipsHeight + Rise * Wave(2 * (phase - Over)), 0),
            HipsTurn = new(Lean * 0.6f, HipsYaw * leftAhead, -Drop * Wave(phase - Over + 0.07f)),
            ChestTurn = new(Lean + build.Stoop, -ChestYaw * leftAhead, 1.5f * overLeft),
            HeadTurn = new(build.Stoop * 0.4f, 0, 0),
            LeftFoot = FootAt(phase, stride, -1),
            RightFoot = FootAt(phase + 0.5f, stride, 1),
            LeftArm = ArmAt(-Wave(phase - ArmDelay)),
            RightArm = ArmAt(Wave(phase - ArmDelay)),
        };
    }

    /// <param name="ahead">1 when the arm is farthest in front, -1 behind.</param>
    Arm ArmAt(float ahead) =>
        new(ArmMiddle + ArmSwing * ahead, ArmsOut, ArmsInward, ElbowMiddle + ElbowSwing * ahead, Hang: HandsHang);

    Foot FootAt(float phase, float stride, int side)
    {
        phase -= MathF.Floor(phase);
        var place = phase < Standing ? Rolling(phase, stride, side) : Swinging(phase, stride, side);
        return new Foot(place, new Vector3(HeelLift.At(phase), side * ToesOut, 0));
    }

    Vector3 Rolling(float phase, float stride, int side) =>
        new Vector3(side * Apart, 0, Landing - stride * phase) + Sole.AnkleOver(HeelLift.At(phase), side * ToesOut);

    /// <summary>Leaves and meets the ground without a jerk.</summary>
    Vector3 Swinging(float phase, float stride, int side)
    {
        const float moment = 0.01f;
        var from = Rolling(Standing, stride, side);
        var to = Rolling(1, stride, side) + new Vector3(0, 0, stride);
        var leaving = (from - Rolling(Standing - moment, stride, side)) / moment;
        var meeting = (Rolling(1 + moment, stride, side) + new Vector3(0, 0, stride) - to) / moment;
        var swing = 1 - Standing;
        var t = (phase - Standing) / swing;
        return new Vector3(
            Curve.Between(from.X, to.X, leaving.X * swing, meeting.X * swing, t),
            Sole.AnkleOver(HeelLift.At(phase)).Y + Clearance.At(phase),
            Curve.Between(from.Z, to.Z, leaving.Z * swing, meeting.Z * swing, t));
    }

    static float Wave(float phase) => MathF.Cos(phase * MathF.Tau);
}
