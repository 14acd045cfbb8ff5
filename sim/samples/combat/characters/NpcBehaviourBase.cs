namespace Streethaul.Sim.Samples;

/// <summary>
/// An armed character. <see cref="Shoot"/> is called in every frame, by a derived class or by the car in which the character sits. If it
/// gets a direction, the character turns there and plays the shooting animation, which fires the shot by an event.
/// </summary>
public class NpcBehaviourBase : SceneComponent, INpcIDProvider
{
    public const string SHOOT_ANIMATOR_AIMING_KEY = "IsAiming";
    public const string SHOOT_ANIMATOR_SHOOTING_KEY = "IsShooting";
    public const string WEAPON_ID_KEY = "WeaponID";
    public const string WEAPON_REALODING_KEY = "IsRealoding";

    static readonly int aimingKey = NameHash.Of(SHOOT_ANIMATOR_AIMING_KEY);
    static readonly int shootingKey = NameHash.Of(SHOOT_ANIMATOR_SHOOTING_KEY);
    static readonly int weaponKey = NameHash.Of(WEAPON_ID_KEY);
    static readonly int realodingKey = NameHash.Of(WEAPON_REALODING_KEY);

    Vector3 shootDirection;

    /// <summary>Whether the animation has raised its event for a shot. The shot is fired as soon as the weapon is ready.</summary>
    bool shootTriggered;

    public NpcLocationType locationType;
    public NpcId id;

    public NpcLocationType LocationType => locationType;
    public Animator? Animator { get; private set; }
    public NpcWeaponHolder WeaponHolder { get; private set; } = null!;

    /// <summary>
    /// Whether the player or the character's entity controls the character. Only for such a character does the player's session store
    /// whether the weapon is put away.
    /// </summary>
    public bool CanControl { get; set; }

    protected bool IsShooting { get; set; }
    protected IHealth? EntityHealth { get; set; }

    public virtual string ID => id.ToString();
    public int CurrentHealth => EntityHealth?.CurrentHealth ?? 0;
    public bool IsAlive => CurrentHealth > 0;
    public virtual bool CanShoot => CurrentWeapon?.CanShoot ?? false;

    /// <summary>The weapon slows the character down to this share of its speed.</summary>
    public float ReducationFactor => CurrentWeapon?.SpeedPenaltyMultiplier ?? 1;

    /// <summary>Whether the character aims as long as it holds a weapon. Otherwise it aims only while it shoots.</summary>
    protected virtual bool ShouldAimingAlways => true;

    Weapon? CurrentWeapon => WeaponHolder.CurrentWeapon;

    // ---- control ----

    /// <param name="localSpawnIndex">-1 for the player, otherwise the character's index in the squad, from 1.</param>
    public virtual void Initialize(Vector3 spawnPosition, int localSpawnIndex) { }

    /// <summary>Destroys the character's entity, if it has one.</summary>
    public virtual void DestroyEntity() { }

    /// <summary>Called when the character's feet have touched the ground after a fall.</summary>
    public virtual void Landed() { }

    /// <param name="shootDirection">Zero if the character should stop shooting.</param>
    public void Shoot(Vector3 shootDirection)
    {
        IsShooting = !shootDirection.IsZero();
        if (IsShooting)
        {
            this.shootDirection = shootDirection;
            if (!shootDirection.Flat().IsZero())
                Transform.Rotation = Rotations.Look(shootDirection.Flat());
        }
        if (CurrentWeapon is not { } weapon)
            return;
        weapon.IsShooting = IsShooting;
        // An empty gun is drawn, too, because a gun is only reloaded while it is in the hand.
        if (IsShooting)
            WeaponHolder.IsHided = false;
        var fires = IsShooting && CanShoot;
        Animator?.SetBool(aimingKey, ShouldAimingAlways && WeaponHolder.CurrentAnimatorWeaponID != -1 || IsShooting);
        Animator?.SetBool(shootingKey, fires);
        weapon.HandleVFX(fires);
    }

    public void SetHealth(int health) => EntityHealth?.Initialize(health);

    /// <summary>Copies health, weapons and ammunition of another character.</summary>
    public void Clone(NpcBehaviourBase? sourceNpc)
    {
        if (sourceNpc is null)
            return;
        SetHealth(sourceNpc.CurrentHealth);
        WeaponHolder.IsHided = false;
        if (sourceNpc.WeaponHolder.AvailableWeaponTypes.Count == 0)
            return;
        var held = sourceNpc.CurrentWeapon;
        var weapon = WeaponHolder.InitializeWeapon(
            held?.WeaponType ?? WeaponType.Default,
            [.. sourceNpc.WeaponHolder.AvailableWeaponTypes]);
        if (held is not null)
            weapon?.Initialize(held.CurrentAmmo);
    }

    // ---- events of the animations ----

    public void ShootTrigger() => shootTriggered = true;
    public void StartRealod() => Animator?.SetBool(realodingKey, true);

    public void StopRealoding()
    {
        WeaponHolder.CompleteRealod();
        Animator?.SetBool(realodingKey, false);
    }

    public void SetAnimatorWeaponIndex()
    {
        if (Animator is null)
            Wake();
        Animator?.SetFloat(weaponKey, WeaponHolder.CurrentAnimatorWeaponID);
    }

    /// <summary>The number of the weapon that the animator is set to.</summary>
    protected float AnimatorWeaponIndex => Animator?.GetFloat(weaponKey) ?? -1;

    // ---- life cycle ----

    protected override void Wake()
    {
        if (WeaponHolder is not null)
            return;
        WeaponHolder = Object.GetOrAdd<NpcWeaponHolder>();
        WeaponHolder.OnSelectWeapon += WeaponSelected;
        Animator = Get<Animator>();
        if (Animator is not null)
            Animator.EventRaised += HandleClipEvent;
        EntityHealth = Get<IHealth>();
    }

    /// <summary>
    /// A character that gets out of a car loses the component for its seat, but keeps its weapons and animator. So their events have to be
    /// unsubscribed here.
    /// </summary>
    protected override void Removed()
    {
        if (WeaponHolder is not null)
            WeaponHolder.OnSelectWeapon -= WeaponSelected;
        if (Animator is not null)
            Animator.EventRaised -= HandleClipEvent;
    }

    protected override void FixedStep() => TryToShoot();

    protected virtual void TryToShoot()
    {
        if (CurrentWeapon is not { } weapon)
            shootTriggered = false;
        else if (CanShoot && shootTriggered)
        {
            weapon.TryToShoot(shootDirection);
            shootTriggered = false;
        }
    }

    protected virtual void Reset()
    {
        IsShooting = false;
        shootTriggered = false;
        Animator?.SetBool(aimingKey, false);
    }

    void WeaponSelected(NpcWeaponHolder holder, WeaponType weaponType)
    {
        if (weaponType != WeaponType.Default)
            return;
        Animator?.SetBool(aimingKey, false);
        Animator?.SetBool(shootingKey, false);
    }

    /// <summary>Animations raise events by the names of this class's methods.</summary>
    void HandleClipEvent(string methodName)
    {
        if (!IsActiveAndEnabled)
            return;
        switch (methodName)
        {
            case nameof(ShootTrigger):
                ShootTrigger();
                break;
            case nameof(StopRealoding):
                StopRealoding();
                break;
            case nameof(Landed):
                Landed();
                break;
        }
    }
}

/// <summary>
/// Base of the components that move a character which is a scene object. It is disabled while the character sits in a car.
/// </summary>
public abstract class NpcMotionBehaviourBase : SceneComponent;

/// <summary>Shoots in the direction that the character's <see cref="IShootTargetProvider"/> gives.</summary>
public sealed class NpcBehaviour : NpcBehaviourBase
{
    IShootTargetProvider? shootTargetProvider;

    protected override void Wake()
    {
        base.Wake();
        shootTargetProvider = Get<IShootTargetProvider>();
    }

    protected override void EachFrame()
    {
        if (CurrentHealth < 1)
            return;
        var direction = Vector3.Zero;
        shootTargetProvider?.GetShootDirection(Transform.Position, out direction);
        Shoot(direction);
    }
}

/// <summary>The input of a character that neither walks nor aims.</summary>
public sealed class EnemyNpcInputBehaviour : SceneComponent, IMotionInput, IShootTargetProvider
{
    public Vector3 MovementInput => Vector3.Zero;
    public Vector3 FireInput => Vector3.Zero;
    public bool HasTarget => false;
    public Vector3 GetTarget() => Vector3.Zero;

    public bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection)
    {
        shotDirection = Vector3.Zero;
        return false;
    }
}
