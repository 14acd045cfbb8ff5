namespace Streethaul.Content.Samples;

/// <summary>Turns the visible figure smoothly. Its object turns at once, as the player commands.</summary>
sealed class SmoothTurn : SceneComponent
{
    const float Time = 0.07f; // seconds in which the figure makes up two thirds of the angle

    Animator animator = null!;
    Transform hips = null!;
    float lastHeading; // of the object, in degrees
    float lag; // degrees by which the figure lags behind it

    /// <summary>This runs right after the animator, which sets the bones again in each frame.</summary>
    public override int Order => -999;

    protected override void Wake()
    {
        animator = Get<Animator>()!;
        hips = Get<SkinRenderer>()!.Bones[0];
    }

    protected override void TurnedOn()
    {
        lastHeading = Heading();
        lag = 0;
    }

    protected override void LateFrame()
    {
        var heading = Heading();
        lag = Math.Clamp(MathF.IEEERemainder(lag + lastHeading - heading, 360), -170, 170) * MathF.Exp(-Host.Time.Delta / Time);
        lastHeading = heading;
        if (!animator.Enabled || MathF.Abs(lag) < 0.1f)
            return;
        var turn = Rotations.Yaw(lag);
        hips.LocalPosition = Vector3.Transform(hips.LocalPosition, turn);
        hips.LocalRotation = turn * hips.LocalRotation;
    }

    float Heading()
    {
        var ahead = Transform.Forward;
        return Rotations.Degrees(MathF.Atan2(ahead.X, ahead.Z));
    }
}
