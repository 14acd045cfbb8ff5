namespace Streethaul.Sim.Samples;

/// <summary>
/// How somebody walks who may aim elsewhere: he looks where he aims, steps sideways, and goes backwards, more slowly, if his way leads away from his aim.
/// </summary>
public static class ArmedWalk
{
    // Metres a second.
    public const float walkingSpeed = 1.8f, runningSpeed = 4;
    public const float BACKWARD_PENALTY_SPEED = 0.7f;

    /// <summary>The least of a step that is shown, and the least of his speed that is left to him.</summary>
    const float ANIMATOR_WALKING_VALUE = 0.3f;
    const float MINUMUM_LERP_VALUE = 0.1f;

    // How fast he gets into step, in a second, and how much faster he stops.
    const float LERP_SPEED = 5, LERP_MULTIPLIER = 4;

    /// <summary>In right angles.</summary>
    const float BackwardsFrom = 1.1f;

    /// <summary>Takes one fixed step.</summary>
    /// <param name="movement">On the ground, as long as he wants to hurry: 1 for a run.</param>
    /// <param name="aim">Zero for none.</param>
    /// <param name="speedFactor">What a weapon leaves him of his speed.</param>
    /// <returns>His velocity.</returns>
    public static Vector3 Step(ref AnimatorMovementComponent blend, ref Quaternion facing, Vector3 movement, Vector3 aim, float speedFactor, float seconds)
    {
        aim = aim.Flat();
        float side = SideOf(movement, aim);
        bool isBackwards = MathF.Abs(side) > BackwardsFrom;
        if (isBackwards) side = SideOf(movement, -aim);
        bool stands = movement.IsZero();
        if (stands) movement = Vector3.Zero;

        var ahead = !aim.IsZero() ? aim : !stands ? movement : Vector3.Transform(Vector3.UnitZ, facing).Flat();
        if (!ahead.IsZero()) facing = Rotations.Look(ahead);

        float direction = isBackwards ? -1 : 1;
        float target = stands ? 0 : direction * Math.Clamp(movement.Length(), ANIMATOR_WALKING_VALUE, 1);
        // His legs change over at once, without standing still in between.
        float forward = stands ? blend.CurrentForwardLerp : direction * MathF.Abs(blend.CurrentForwardLerp);

        float most = runningSpeed * Math.Clamp((isBackwards ? BACKWARD_PENALTY_SPEED : 1) * speedFactor, ANIMATOR_WALKING_VALUE, 1);
        float speed = MathF.Abs(forward) > MINUMUM_LERP_VALUE ? float.Lerp(walkingSpeed, most, MathF.Abs(forward)) : 0;

        blend.CurrentSideLerp = Math.Clamp(side, -1, 1);
        blend.CurrentForwardLerp = float.Lerp(forward, target, MathF.Min(LERP_SPEED * (stands ? LERP_MULTIPLIER : 1) * seconds, 1));
        blend.TargetForwardLerp = target;
        return movement * speed;
    }

    /// <summary>In right angles; his left is positive.</summary>
    static float SideOf(Vector3 movement, Vector3 aim) => -Angles.Turn(aim, movement) / 90;
}
