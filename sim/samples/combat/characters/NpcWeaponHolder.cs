using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>The weapons that a character may use, and the one in its hand.</summary>
public sealed class NpcWeaponHolder : SceneComponent, IFactionProvider
{
    public const string HANDS_IN_POSE_KEY = "HandsInPosition";

    static readonly int handsKey = NameHash.Of(HANDS_IN_POSE_KEY);

    readonly List<WeaponType> availableWeaponTypes = [];
    WeaponFactory? weaponFactory;
    IBulletFactory bulletFactory = null!;
    ISoundPlayer soundPlayer = null!;
    bool isHided;

    /// <summary>The bone of the hand that holds the weapon.</summary>
    public Transform? weaponAnchor;
    public FactionType factionType;

    /// <summary>The weapons with which the character starts. It holds the first one.</summary>
    public List<WeaponType> defaultStartWeapons = [];

    /// <summary>Whether the weapons return to their pools when the character is disabled.</summary>
    public bool ReleaseWeaponOnDisable { get; set; } = true;

    public IReadOnlyList<WeaponType> AvailableWeaponTypes => availableWeaponTypes;
    public Weapon? CurrentWeapon { get; private set; }

    /// <summary>The number under which the animator knows the visible weapon; -1 while no weapon is visible.</summary>
    public float CurrentAnimatorWeaponID { get; private set; }

    /// <summary>
    /// The behaviour of the character that holds the weapons. A character in a car has another behaviour component, so this looks the
    /// component up again when the old one was removed.
    /// </summary>
    public NpcBehaviourBase NpcBase => field.Exists() ? field : field = Get<NpcBehaviourBase>()!;

    public event Action<NpcWeaponHolder, bool> OnSwitchHideState = static (_, _) => { };

    /// <summary>Raised after every selection, even if no such weapon was found.</summary>
    public event Action<NpcWeaponHolder, WeaponType> OnSelectWeapon = static (_, _) => { };

    public FactionType FactionType
    {
        get => factionType;
        set
        {
            factionType = value;
            if (CurrentWeapon is not null)
                CurrentWeapon.FactionType = value;
        }
    }

    /// <summary>Whether the weapon is put away.</summary>
    public bool IsHided
    {
        get => isHided;
        set
        {
            if (isHided == value)
                return;
            isHided = value;
            SwitchVisibleState(!value);
            OnSwitchHideState(this, value);
        }
    }

    public void Initialize(WeaponFactory weaponFactory, IBulletFactory bulletFactory, ISoundPlayer soundPlayer)
    {
        this.weaponFactory = weaponFactory;
        this.bulletFactory = bulletFactory;
        this.soundPlayer = soundPlayer;
        if (Object.IsActive)
            TakeDefaultWeapons();
    }

    // ---- selection ----

    public Weapon? InitializeWeapon(WeaponType selectedWeaponType) => InitializeWeapon(selectedWeaponType, [selectedWeaponType]);

    public Weapon? InitializeWeapon(WeaponType selectedWeaponType, IReadOnlyList<WeaponType> weaponTypes)
    {
        foreach (var type in weaponTypes)
            if (!availableWeaponTypes.Contains(type))
                availableWeaponTypes.Add(type);
        return SelectWeapon(selectedWeaponType);
    }

    public Weapon? SelectWeapon(WeaponType weaponType)
    {
        ReturnCurrentWeapon();
        CurrentWeapon = weaponFactory?.Get(weaponType);
        if (CurrentWeapon is { } weapon)
            Take(weapon);
        else
        {
            IsHided = true;
            AnimatorSetHandsIsHoldingWeapon(false);
            if (weaponType != WeaponType.Default)
                Log.Info($"NpcWeaponHolder. {Object.Name} Weapon not found {weaponType}");
        }
        OnSelectWeapon(this, weaponType);
        return CurrentWeapon;
    }

    void Take(Weapon weapon)
    {
        weapon.OnRealoadRequested += StartRealod;
        weapon.Transform.SetParent(weaponAnchor, keepWorld: false);
        weapon.Transform.LocalPosition = Vector3.Zero;
        weapon.Transform.LocalRotation = Quaternion.Identity;
        weapon.Initialize(Object, bulletFactory, soundPlayer, factionType);
        SwitchVisibleState(!isHided);
        if (!isHided)
            AnimatorSetHandsIsHoldingWeapon(true);
    }

    void StartRealod()
    {
        CurrentWeapon?.StartRealod();
        NpcBase.StartRealod();
    }

    public void CompleteRealod() => CurrentWeapon?.Realod();

    /// <summary>Takes all weapons from the character.</summary>
    public void ReturnWeapons()
    {
        ReturnCurrentWeapon();
        availableWeaponTypes.Clear();
    }

    void ReturnCurrentWeapon()
    {
        if (CurrentWeapon is not { } weapon)
            return;
        weapon.OnRealoadRequested -= StartRealod;
        CurrentWeapon = null;
        if (weapon.Exists())
            ObjectPoolHelper.ReturnToPool(weapon.Object);
    }

    // ---- display ----

    /// <summary>Shows or hides the weapon. In a car the weapon is always visible.</summary>
    public void SwitchVisibleState(bool isActive)
    {
        isActive |= NpcBase.LocationType == NpcLocationType.InCar;
        CurrentAnimatorWeaponID = -1;
        if (CurrentWeapon is { } weapon)
        {
            weapon.Object.SetActive(isActive);
            if (isActive)
                CurrentAnimatorWeaponID = WeaponAnimatorID.GetID(weapon.WeaponType);
        }
        AnimatorSetHandsIsHoldingWeapon(isActive);
        NpcBase.SetAnimatorWeaponIndex();
    }

    public void AnimatorSetHandsIsHoldingWeapon(bool isActive) => NpcBase.Animator?.SetBool(handsKey, isActive);

    // ---- life cycle ----

    /// <summary>This component wakes before <see cref="NpcBehaviourBase"/>, which needs it when it wakes.</summary>
    public override int Order => -5;

    protected override void Wake()
    {
        if (weaponAnchor is null)
            Log.Error($"NpcWeaponHolder {Object.Name}. Anchor is null");
    }

    protected override void TurnedOn()
    {
        if (weaponFactory is not null)
            TakeDefaultWeapons();
        // The animator loses its values while the object is disabled.
        if (CurrentWeapon is not null)
            SwitchVisibleState(!isHided);
    }

    protected override void TurnedOff()
    {
        if (ReleaseWeaponOnDisable)
            ReturnWeapons();
    }

    void TakeDefaultWeapons()
    {
        if (defaultStartWeapons.Count > 0)
            InitializeWeapon(defaultStartWeapons[0], defaultStartWeapons);
    }
}
