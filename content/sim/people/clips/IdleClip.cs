namespace Streethaul.Content;

/// <summary>Clip for standing: the weight shifts from leg to leg, the chest breathes, and the head looks round.</summary>
static class IdleClip
{
    const float Length = 6; // seconds
    const float Breath = 3; // seconds from one breath to the next

    static readonly ClipCurve
        weight = new(Length, (0, 0), (0.9f, 1), (2.6f, 1), (3.7f, -1), (5.3f, -1)),
        look = new(Length, (0, 0), (0.8f, 0), (1.5f, 30), (2.4f, 30), (3.2f, 0), (3.9f, -24), (4.7f, -24), (5.5f, 0));

    public static AnimationClip Of(PersonBuild build) =>
        PersonClip.Of(build, "Idle", (int)Length * AnimationClip.FrameRate, frame => At(frame / (float)AnimationClip.FrameRate, build));

    /// <summary>The posture with which this clip starts. Clips for sitting down and getting up start or end with it.</summary>
    public static Posture Start(PersonBuild build) => At(0, build);

    static Posture At(float time, PersonBuild build)
    {
        var onRight = weight.At(time);
        var yaw = look.At(time);
        var breath = MathF.Sin(time / Breath * MathF.Tau);
        var posture = Posture.Standing;
        posture.Hips += new Vector3(0.03f * onRight, -0.006f * MathF.Abs(onRight), 0);
        posture.HipsTurn = new Vector3(0, -3 * onRight, 3 * onRight);
        posture.ChestTurn = new Vector3(build.Stoop + 0.5f - 0.9f * breath, yaw * 0.2f, -1.5f * onRight);
        posture.HeadTurn = new Vector3(build.Stoop * 0.3f + 2, yaw, 0);
        posture.LeftArm.Out += 1.2f * breath;
        posture.RightArm.Out += 1.2f * breath;
        posture.LeftArm.Forward -= 2 * onRight;
        posture.RightArm.Forward += 2 * onRight;
        return posture;
    }
}
