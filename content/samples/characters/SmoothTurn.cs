namespace Streethaul.Content.Samples;

/// <summary>Whoever plays turns at once; his figure takes a moment longer.</summary>
sealed class SmoothTurn : SceneComponent
{
    const float Time = 0.07f; // seconds in which two thirds are made up for

    Animator animator = null!;
    Transform hips = null!;
    float seen, behind; // degrees

    /// <summary>Right after the animator, which places the bones anew in each frame.</summary>
    public override int Order => -999;

    protected override void Wake()
    {
        animator = Get<Animator>()!;
        hips = Get<SkinRenderer>()!.Bones[0];
    }

    protected override void TurnedOn()
    {
        seen = Heading();
        behind = 0;
    }

    protected override void LateFrame()
    {
        var heading = Heading();
        behind = Math.Clamp(MathF.IEEERemainder(behind + seen - heading, 360), -170, 170) * MathF.Exp(-Host.Time.Delta / Time);
        seen = heading;
        if (!animator.Enabled || MathF.Abs(behind) < 0.1f)
            return;
        var turn = Rotations.Yaw(behind);
        hips.LocalPosition = Vector3.Transform(hips.LocalPosition, turn);
        hips.LocalRotation = turn * hips.LocalRotation;
    }

    float Heading()
    {
        var ahead = Transform.Forward;
        return Rotations.Degrees(MathF.Atan2(ahead.X, ahead.Z));
    }
}
