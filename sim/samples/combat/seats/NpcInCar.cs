namespace Streethaul.Sim.Samples;

/// <summary>
/// A character that sits in a car. It leans out of the window while it shoots, and rises if the car's body is between it and its target.
/// </summary>
public class NpcInCar : NpcBehaviourBase, INpcInCar
{
    public const float UP_SPEED = 3; // m/s
    public const string SHOW_KEY = "IsShow";

    static readonly int showKeyId = NameHash.Of(SHOW_KEY);

    CarSlot? mateInCarSpawnPoint;
    NpcInCarAnimator? mateInCarAnimator;
    int inCarLayer = -1;

    /// <summary>Whether the car's body is between the character and its target.</summary>
    bool shouldUp;
    bool isUpping, isUpped;
    bool inTransitionOfAppearing, isShowing;

    // Positions relative to the seat: risen, and ducked. They are given for a seat on the right, and mirrored for one on the left.
    public Vector3 targetPosition = new(0.25f, 0.35f, 0);
    public Vector3 hidePosition = new(-0.5f, 0, 0);

    public SceneObject Actor => Object;
    public bool AutoDisposeWeapon { get; set; } = true;
    public override bool CanShoot => base.CanShoot && !isUpping;

    public virtual void Initialize(CarSlot carSlot)
    {
        mateInCarSpawnPoint = carSlot;
        if (mateInCarAnimator is null)
            Wake();
        mateInCarAnimator?.Initialize(carSlot.LeftFootIK, carSlot.RightFootIK);
        if (inCarLayer >= 0)
            Animator!.SetLayerWeight(inCarLayer, 1);
    }

    public virtual void Show(bool isShowing)
    {
        if (isShowing)
        {
            Object.SetActive(true);
            Animator?.SetBool(showKeyId, true);
        }
        inTransitionOfAppearing = true;
        this.isShowing = isShowing;
    }

    public virtual void SnapHide()
    {
        Transform.LocalPosition = hidePosition * (mateInCarSpawnPoint?.Side ?? 1);
        Object.SetActive(false);
    }

    public virtual void Dispose()
    {
        if (!AutoDisposeWeapon)
            return;
        WeaponHolder.ReturnWeapons();
        ObjectPoolHelper.ReturnToPool(Object);
    }

    protected override void Wake()
    {
        base.Wake();
        WeaponHolder.IsHided = false;
        WeaponHolder.ReleaseWeaponOnDisable = false;
        mateInCarAnimator = Get<NpcInCarAnimator>();
        inCarLayer = Animator?.GetLayerIndex("InCar") ?? -1;
    }

    protected override void TurnedOn()
    {
        SetAnimatorWeaponIndex();
        WeaponHolder.AnimatorSetHandsIsHoldingWeapon(true);
    }

    protected override void TurnedOff() => Reset();

    /// <summary>A character that got in from the street loses this component when it gets out, and goes on walking.</summary>
    protected override void Removed()
    {
        base.Removed();
        WeaponHolder.ReleaseWeaponOnDisable = true;
        if (inCarLayer >= 0)
            Animator!.SetLayerWeight(inCarLayer, 0);
    }

    protected override void Reset()
    {
        base.Reset();
        isShowing = false;
        shouldUp = false;
        isUpping = false;
        isUpped = false;
        inTransitionOfAppearing = false;
        SnapHide();
    }

    protected override void FixedStep()
    {
        if (mateInCarSpawnPoint is not { } seat)
            return;
        if (!WeaponHolder.IsHided && AnimatorWeaponIndex != WeaponHolder.CurrentAnimatorWeaponID)
            SetAnimatorWeaponIndex();
        if (inTransitionOfAppearing)
        {
            Appear(seat);
            return;
        }
        RiseOrSink(seat);
        TryToShoot();
    }

    void Appear(CarSlot seat)
    {
        if (!Slide(isShowing ? Vector3.Zero : hidePosition * seat.Side))
            return;
        inTransitionOfAppearing = false;
        if (!isShowing)
            Object.SetActive(false);
    }

    /// <summary>The character can't shoot while it moves up or down.</summary>
    void RiseOrSink(CarSlot seat)
    {
        if (seat.MinRestrictedAngle != 0)
        {
            var turn = LocalYaw();
            shouldUp = turn > seat.MinRestrictedAngle && turn < seat.MaxRestrictedAngle;
        }
        if (shouldUp == isUpped && !isUpping)
            return;
        isUpping = true;
        if (!Slide(isUpped ? Vector3.Zero : targetPosition with { X = targetPosition.X * seat.Side }))
            return;
        isUpping = false;
        isUpped = !isUpped;
    }

    /// <summary>The character's direction in degrees to the right of the seat's forward direction, from 0 to 360.</summary>
    float LocalYaw()
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Transform.LocalRotation);
        var turn = Rotations.Degrees(MathF.Atan2(ahead.X, ahead.Z));
        return turn < 0 ? turn + 360 : turn;
    }

    /// <returns>Whether the character has arrived at the target.</returns>
    bool Slide(Vector3 target)
    {
        var offset = target - Transform.LocalPosition;
        var step = UP_SPEED * Host.Time.FixedDelta;
        var arrives = offset.Length() <= step;
        Transform.LocalPosition = arrives ? target : Transform.LocalPosition + offset.Normalized() * step;
        return arrives;
    }
}

/// <summary>Keeps the feet of a sitting character on the car's floor.</summary>
public sealed class NpcInCarAnimator : SceneComponent
{
    Transform? leftFoot, rightFoot;
    Animator? animator;

    public void Initialize(Transform? leftFoot, Transform? rightFoot)
    {
        this.leftFoot = leftFoot;
        this.rightFoot = rightFoot;
    }

    protected override void Wake()
    {
        animator = Get<Animator>();
        if (animator is not null)
            animator.PlacingFeet += PlaceFeet;
    }

    protected override void Removed()
    {
        if (animator is not null)
            animator.PlacingFeet -= PlaceFeet;
    }

    void PlaceFeet()
    {
        if (leftFoot is null || !IsActiveAndEnabled)
            return;
        animator!.SetFootGoal(FootSide.Left, leftFoot.Position, 1);
        if (rightFoot is not null)
            animator.SetFootGoal(FootSide.Right, rightFoot.Position, 1);
    }
}
