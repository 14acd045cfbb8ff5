/*
 * Turns walking input and aim into one displacement per fixed step, and into the blend values that
 * keep the legs in time with it. The fixed step computes these values and the frame step copies
 * them to the animator, so the two share only the lerp fields. Whether the character aims is read
 * back from the animator's flag, which NpcBehaviourBase.Shoot sets.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Moves a character that is a scene object. The steps of its animation fit the directions in which it walks and aims.</summary>
public sealed class NpcMotionBehaviour : NpcMotionBehaviourBase
{
    public const string ANIMATOR_MOVEMENT_KEY = "yInput",
        ANIMATOR_SIDE_MOVEMENT_KEY = "xInput",
        ANIMATOR_SPEED_MULTIPLIER_KEY = "SpeedMultiplier";

    static readonly int aimingKey = NameHash.Of(NpcBehaviourBase.SHOOT_ANIMATOR_AIMING_KEY);
    static readonly int movementKey = NameHash.Of(ANIMATOR_MOVEMENT_KEY);
    static readonly int sideMovementKey = NameHash.Of(ANIMATOR_SIDE_MOVEMENT_KEY);
    static readonly int speedMultiplierKey = NameHash.Of(ANIMATOR_SPEED_MULTIPLIER_KEY);

    CharacterController characterController = null!;
    Animator animator = null!;
    NpcBehaviourBase npcBehaviour = null!;
    IMotionInput input = null!;
    IShootTargetProvider shootTargetProvider = null!;
    float targetForwardLerp, currentForwardLerp, currentSideLerp;
    bool isShooting;

    /// <summary>
    /// The later steps use these components without a null check, so the object must already carry
    /// them when it wakes.
    /// </summary>
    protected override void Wake()
    {
        characterController = Get<CharacterController>()!;
        animator = Get<Animator>()!;
        npcBehaviour = Get<NpcBehaviourBase>()!;
        input = Get<IMotionInput>()!;
        shootTargetProvider = Get<IShootTargetProvider>()!;
    }

    protected override void FixedStep() => HandleMotion();
    protected override void EachFrame() => HandleAnimator();

    void HandleMotion()
    {
        if (!characterController.CanMove)
            return;
        var seconds = Host.Time.FixedDelta;
        // A displacement, not a velocity. It starts anew in each call, so falling doesn't
        // accelerate from step to step.
        var step = PhysicsWorld.Of(Host).Gravity * seconds;
        // In the air only gravity acts: input, turning and blending wait until the character is
        // grounded.
        if (!characterController.IsGrounded)
        {
            characterController.Move(step);
            return;
        }
        var hasAim = shootTargetProvider.GetShootDirection(Transform.Position, out var aim);
        var movement = input.MovementInput;
        // The checks below compare with exact zero, so input that merely counts as zero is snapped
        // to it first.
        if (movement.IsZero())
            movement = Vector3.Zero;
        var blend = new WalkBlend(OnGround(aim), OnGround(movement));
        if (movement == Vector3.Zero)
            targetForwardLerp = 0;
        else
        {
            targetForwardLerp = blend.Target(movement.Length());
            currentForwardLerp = blend.InWalkingDirection(currentForwardLerp);
        }
        // Aim wins over movement, which is how the character can walk backwards or sideways.
        Face(hasAim ? aim : movement);
        // Uses the blend from before this step's easing. Without input the product is zero, so the
        // character stops at once while its legs ease out.
        if (MathF.Abs(currentForwardLerp) > WalkBlend.MINUMUM_LERP_VALUE)
            step += movement * (WalkBlend.Speed(currentForwardLerp, blend.IsBackwards ? WalkBlend.BACKWARD_PENALTY_SPEED : 1) * seconds);
        currentForwardLerp = WalkBlend.Ease(currentForwardLerp, targetForwardLerp, seconds);
        currentSideLerp = blend.Side;
        characterController.Move(step);
    }

    /// <summary>Without a horizontal direction, the character doesn't turn.</summary>
    void Face(Vector3 direction)
    {
        if (!direction.Flat().IsZero())
            Transform.Rotation = Rotations.Look(direction.Flat());
    }

    void HandleAnimator()
    {
        animator.SetFloat(movementKey, currentForwardLerp);
        animator.SetFloat(sideMovementKey, currentSideLerp);
        isShooting = animator.GetBool(aimingKey);
        // A factor of 0.6 gives 1 and a factor of 1.2 gives 1.2, so a slowing weapon never slows
        // the animation.
        animator.SetFloat(speedMultiplierKey, isShooting ? MathF.Max(npcBehaviour.ReducationFactor, 1) : 1);
    }

    static Vector2 OnGround(Vector3 v) => new(v.X, v.Z);
}
