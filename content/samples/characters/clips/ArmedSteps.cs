namespace Streethaul.Content.Samples;

/// <summary>
/// Clips for steps in all directions while the chest faces forward. The hips turn towards the steps as far as is comfortable. On steps
/// backwards, the toes land first.
/// </summary>
static class ArmedSteps
{
    /// <summary>Share of the angle between the steps and the chest by which the hips turn.</summary>
    const float HipsShare = 0.6f;

    static readonly Gait walking = Gait.Walking with { Speed = 1.45f, ChestYaw = 2, HandsHang = 0 };
    static readonly Gait walkingBack = walking with { Speed = 1.15f };

    static readonly Gait strolling = walking with
    {
        Speed = 0.74f,
        Cycle = 1.2f,
        LandingAhead = 0.19f,
        HipsHeight = -0.02f,
        HipsRise = 0.01f,
        HipsYaw = 3,
        HipsDrop = 2,
        ArmSwing = 9,
        ElbowMiddle = 18,
        ElbowSwing = 5,
        HeelLift = new ClipCurve(
            1, (0, -10), (0.08f, 0), (0.42f, 0), (0.5f, 9), (0.6f, 30), (0.66f, 34), (0.78f, 20), (0.89f, -2), (0.96f, -10)),
    };

    static readonly Gait strollingBack = strolling with { Speed = 0.63f };

    static readonly Gait running = Gait.Running with
    {
        Speed = 4,
        Cycle = 0.66f,
        StandingShare = 0.3f,
        PhaseAboveFoot = 0.12f,
        PhaseOfPassing = 0.12f,
        ChestYaw = 6,
        Lean = 7,
        HeelLift = new ClipCurve(
            1, (0, -8), (0.045f, 0), (0.14f, 0), (0.215f, 22), (0.3f, 58), (0.48f, 100), (0.64f, 78), (0.85f, 4), (0.95f, -8)),
        Clearance = new ClipCurve(0, (0.25f, -0.04f), (0.3f, 0), (0.515f, 0.18f), (0.73f, 0.13f), (0.89f, 0.07f), (1, 0), (1.05f, -0.03f)),
    };

    static readonly Gait runningBack = Gait.Running with { Speed = 2.8f, Cycle = 0.6f, ChestYaw = 4, Lean = 3, ArmSwing = 18 };

    /// <summary>
    /// Position of each clip in the blend of steps. Y is the speed forwards. X tells how far the legs are turned to the left, with 1 for 90
    /// degrees.
    /// </summary>
    public static IReadOnlyList<(string Clip, Vector2 Place)> Places { get; } =
        [("Stand", Vector2.Zero), .. Steps().Select(static step => (step.Name, step.Place))];

    public static IEnumerable<AnimationClip> Of(PersonBuild build)
    {
        foreach (var (name, place, gait, degrees) in Steps())
        {
            var last = gait.FramesFor(build);
            var isBackwards = place.Y < 0;
            yield return PersonClip.Of(build, name, last, frame => Turned(gait.At(isBackwards ? last - frame : frame, build), degrees));
        }
    }

    /// <summary>Returns all clips. The angle is that of the steps, in degrees to the right.</summary>
    static IEnumerable<(string Name, Vector2 Place, Gait Gait, float Degrees)> Steps()
    {
        for (var side = -2; side <= 2; side++)
        {
            yield return ($"Stroll {side}", new(side / 2f, 0.3f), strolling, -45 * side);
            yield return ($"Stroll back {side}", new(side / 2f, -0.3f), strollingBack, -45 * side);
            yield return ($"Walk {side}", new(side / 2f, 0.5f), walking, -45 * side);
            yield return ($"Run {side}", new(side / 2f, 1), running, -45 * side);
            yield return ($"Walk back {side}", new(side / 2f, -0.5f), walkingBack, -45 * side);
            yield return ($"Run back {side}", new(side / 2f, -1), runningBack, -45 * side);
        }
    }

    static Posture Turned(Posture posture, float degrees)
    {
        var rotation = Rotations.Yaw(degrees);
        var hips = degrees * HipsShare;
        posture.Hips = Vector3.Transform(posture.Hips, rotation);
        posture.HipsTurn.Y += hips;
        posture.LeftFoot = Turned(posture.LeftFoot, rotation, hips);
        posture.RightFoot = Turned(posture.RightFoot, rotation, hips);
        var (sin, cos) = MathF.SinCos(Rotations.Radians(degrees));
        var lean = posture.ChestTurn.X;
        posture.ChestTurn = new(lean * cos, posture.ChestTurn.Y + degrees * 0.08f, posture.ChestTurn.Z - lean * sin);
        return posture;
    }

    static Foot Turned(Foot foot, Quaternion rotation, float hips) =>
        new(Vector3.Transform(foot.Ankle, rotation), foot.Turn + new Vector3(0, hips, 0));
}
