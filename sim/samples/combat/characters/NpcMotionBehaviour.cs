namespace Streethaul.Sim.Samples;

/// <summary>Walks a character who is a scene object, and has his legs go with where he aims.</summary>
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
        float seconds = Host.Time.FixedDelta;
        var step = PhysicsWorld.Of(Host).Gravity * seconds;
        if (!characterController.IsGrounded)
        {
            characterController.Move(step);
            return;
        }
        bool hasAim = shootTargetProvider.GetShootDirection(Transform.Position, out var aim);
        var way = input.MovementInput;
        if (way.IsZero())
            way = Vector3.Zero;
        var blend = new WalkBlend(OnGround(aim), OnGround(way));
        if (way == Vector3.Zero)
            targetForwardLerp = 0;
        else
        {
            targetForwardLerp = blend.Target(way.Length());
            currentForwardLerp = blend.Turned(currentForwardLerp);
        }
        Face(hasAim ? aim : way);
        if (MathF.Abs(currentForwardLerp) > WalkBlend.MINUMUM_LERP_VALUE)
            step += way * (WalkBlend.Speed(currentForwardLerp, blend.IsBackwards ? WalkBlend.BACKWARD_PENALTY_SPEED : 1) * seconds);
        currentForwardLerp = WalkBlend.Ease(currentForwardLerp, targetForwardLerp, seconds);
        currentSideLerp = blend.Side;
        characterController.Move(step);
    }

    /// <summary>Whoever neither aims nor walks keeps looking where he did.</summary>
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
        animator.SetFloat(speedMultiplierKey, isShooting ? MathF.Max(npcBehaviour.ReducationFactor, 1) : 1);
    }

    static Vector2 OnGround(Vector3 v) => new(v.X, v.Z);
}
