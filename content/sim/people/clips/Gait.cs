namespace Streethaul.Content;

/// <summary>
/// Describes walking or running by the movement of the feet: each foot rolls over the ground, which moves back at the clip's speed, and
/// then swings forward. The knees follow from that. The phase of a foot is 0 when its heel lands, and 1 when it lands again. Metres and
/// seconds are those of a slim man of 1.8 m. Shorter legs step faster.
/// </summary>
sealed record Gait
{
    public static readonly Gait Walking = new()
    {
        Speed = 1.4f, Cycle = 1.0667f, StandingShare = 0.6f, PhaseAboveFoot = 0.25f, PhaseOfPassing = 0.285f,
        LandingAhead = 0.335f, LandingAside = 0.05f, ToesOut = 7,
        HeelLift = new ClipCurve(
            1, (0, -18), (0.08f, 0), (0.37f, 0), (0.48f, 20), (0.6f, 57), (0.66f, 62), (0.78f, 34), (0.89f, -5), (0.96f, -18)),
        Clearance = new ClipCurve(0, (0.55f, -0.02f), (0.6f, 0), (0.65f, 0.02f), (0.78f, 0.024f), (0.9f, 0.035f), (1, 0), (1.05f, -0.02f)),
        HipsHeight = -0.035f, HipsRise = 0.02f, HipsShift = 0.02f, HipsYaw = 5, HipsDrop = 4, ChestYaw = 5, Lean = 2,
        ArmMiddle = -8, ArmSwing = 20, ElbowMiddle = 27, ElbowSwing = 13, ArmsOut = 6, ArmsInward = 5, HandsHang = Posture.HandsHang,
    };

    public static readonly Gait Running = new()
    {
        Speed = 3.2f, Cycle = 0.7f, StandingShare = 0.35f, PhaseAboveFoot = 0.14f, PhaseOfPassing = 0.14f,
        LandingAhead = 0.225f, LandingAside = 0.03f, ToesOut = 4,
        HeelLift = new ClipCurve(
            1, (0, -8), (0.05f, 0), (0.16f, 0), (0.25f, 22), (0.35f, 58), (0.52f, 100), (0.66f, 78), (0.86f, 4), (0.95f, -8)),
        Clearance = new ClipCurve(0, (0.3f, -0.04f), (0.35f, 0), (0.55f, 0.17f), (0.75f, 0.12f), (0.9f, 0.07f), (1, 0), (1.05f, -0.03f)),
        HipsHeight = -0.05f, HipsRise = -0.035f, HipsShift = 0.01f, HipsYaw = 8, HipsDrop = 4, ChestYaw = 10, Lean = 8,
        ArmMiddle = -6, ArmSwing = 34, ElbowMiddle = 85, ElbowSwing = 12, ArmsOut = 9, ArmsInward = 20, HandsHang = 0,
    };

    /// <summary>Metres per second. It is the same for all builds.</summary>
    public required float Speed { get; init; }

    /// <summary>Seconds for two steps.</summary>
    public required float Cycle { get; init; }

    /// <summary>Share of the cycle in which a foot bears weight.</summary>
    public required float StandingShare { get; init; }

    /// <summary>Phase of a foot at which the hips are right above it.</summary>
    public required float PhaseAboveFoot { get; init; }

    /// <summary>Phase of a foot at which the other foot passes it.</summary>
    public required float PhaseOfPassing { get; init; }

    // The position of the ankle when the heel lands, in metres from the hips. It is measured as if the foot were already flat.
    public required float LandingAhead { get; init; }
    public required float LandingAside { get; init; }

    /// <summary>Degrees by which the feet point outwards.</summary>
    public required float ToesOut { get; init; }

    /// <summary>Angle of the foot in degrees by its phase. Positive values lift the heel, and negative ones the toes.</summary>
    public required ClipCurve HeelLift { get; init; }

    /// <summary>
    /// Distance in metres from the ground to the lowest point of the swinging shoe. It changes quickly at both ends of the swing, because
    /// the shoe would scrape otherwise.
    /// </summary>
    public required ClipCurve Clearance { get; init; }

    /// <summary>Average height of the hips in metres relative to standing upright.</summary>
    public required float HipsHeight { get; init; }

    /// <summary>Metres that are added to this height when the hips are above the standing foot.</summary>
    public required float HipsRise { get; init; }

    /// <summary>Distance in metres by which the hips move towards the standing foot.</summary>
    public required float HipsShift { get; init; }

    /// <summary>Degrees by which the hips turn with the swinging leg.</summary>
    public required float HipsYaw { get; init; }

    /// <summary>Degrees by which the hips drop on the side of the swinging leg.</summary>
    public required float HipsDrop { get; init; }

    /// <summary>Degrees by which the chest turns against the hips.</summary>
    public required float ChestYaw { get; init; }

    /// <summary>Degrees by which the body leans forward.</summary>
    public required float Lean { get; init; }

    // Angles of the arms in degrees. HandsHang is explained at the arm of a posture.
    public required float ArmMiddle { get; init; }
    public required float ArmSwing { get; init; }
    public required float ElbowMiddle { get; init; }
    public required float ElbowSwing { get; init; }
    public required float ArmsOut { get; init; }
    public required float ArmsInward { get; init; }
    public required float HandsHang { get; init; }

    /// <summary>Part of the cycle by which the arms lag behind the legs.</summary>
    const float ArmDelay = 0.04f;

    /// <summary>Returns the clip for a build. It starts and ends when the feet pass each other.</summary>
    public AnimationClip ClipFor(PersonBuild build, string name) => PersonClip.Of(build, name, FramesFor(build), frame => At(frame, build));

    public int FramesFor(PersonBuild build) => (int)MathF.Round(Cycle * build.Legs * AnimationClip.FrameRate);

    public Posture At(int frame, PersonBuild build)
    {
        var frames = FramesFor(build);
        return At(frame / (float)frames + PhaseOfPassing, Speed * frames / AnimationClip.FrameRate / build.Legs, build);
    }

    /// <param name="phase">The phase of the left foot.</param>
    Posture At(float phase, float stride, PersonBuild build)
    {
        var overLeft = Wave(phase - PhaseAboveFoot);
        var leftAhead = Wave(phase);
        return new Posture
        {
            Hips = new(-HipsShift * overLeft, HipsHeight + HipsRise * Wave(2 * (phase - PhaseAboveFoot)), 0),
            HipsTurn = new(Lean * 0.6f, HipsYaw * leftAhead, -HipsDrop * Wave(phase - PhaseAboveFoot + 0.07f)),
            ChestTurn = new(Lean + build.Stoop, -ChestYaw * leftAhead, 1.5f * overLeft),
            HeadTurn = new(build.Stoop * 0.4f, 0, 0),
            LeftFoot = FootAt(phase, stride, -1),
            RightFoot = FootAt(phase + 0.5f, stride, 1),
            LeftArm = ArmAt(-Wave(phase - ArmDelay)),
            RightArm = ArmAt(Wave(phase - ArmDelay)),
        };
    }

    /// <param name="ahead">1 when the arm is farthest in front, and -1 when it is farthest behind.</param>
    Arm ArmAt(float ahead) =>
        new(ArmMiddle + ArmSwing * ahead, ArmsOut, ArmsInward, ElbowMiddle + ElbowSwing * ahead, Hang: HandsHang);

    Foot FootAt(float phase, float stride, int side)
    {
        phase -= MathF.Floor(phase);
        var place = phase < StandingShare ? Rolling(phase, stride, side) : Swinging(phase, stride, side);
        return new Foot(place, new Vector3(HeelLift.At(phase), side * ToesOut, 0));
    }

    Vector3 Rolling(float phase, float stride, int side) =>
        new Vector3(side * LandingAside, 0, LandingAhead - stride * phase) + Sole.AnkleOver(HeelLift.At(phase), side * ToesOut);

    /// <summary>
    /// Returns the position of the ankle while its foot swings forward. Its speed changes smoothly when the foot leaves the ground and when
    /// it lands.
    /// </summary>
    Vector3 Swinging(float phase, float stride, int side)
    {
        const float moment = 0.01f;
        var from = Rolling(StandingShare, stride, side);
        var to = Rolling(1, stride, side) + new Vector3(0, 0, stride);
        var leaving = (from - Rolling(StandingShare - moment, stride, side)) / moment;
        var meeting = (Rolling(1 + moment, stride, side) + new Vector3(0, 0, stride) - to) / moment;
        var swing = 1 - StandingShare;
        var t = (phase - StandingShare) / swing;
        return new Vector3(
            ClipCurve.Between(from.X, to.X, leaving.X * swing, meeting.X * swing, t),
            Sole.AnkleOver(HeelLift.At(phase)).Y + Clearance.At(phase),
            ClipCurve.Between(from.Z, to.Z, leaving.Z * swing, meeting.Z * swing, t));
    }

    static float Wave(float phase) => MathF.Cos(phase * MathF.Tau);
}
