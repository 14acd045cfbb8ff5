using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>A gun with a limited rate of fire. It asks to be reloaded when the magazine is empty.</summary>
public class Weapon : SceneComponent
{
    IBulletFactory bulletFactory = null!;
    ISoundPlayer soundPlayer = null!;
    SceneObject owner = null!;
    double nextShootTime, endRealodTime;
    bool realodRequested;

    public Transform? firePoint;
    public WeaponType weaponType;
    public BulletType bulletType;
    public int maxAmmo;
    public float realodTime; // seconds
    public float fireRate; // seconds between two shots

    /// <summary>While a character shoots with this weapon, it keeps about this share of its speed.</summary>
    public float speedPenaltyMultiplier = 1;
    public Particles? shellsVFX;
    public SoundData? shotSound, realodSound;

    public WeaponType WeaponType => weaponType;
    public int MaxAmmo => maxAmmo;
    public float SpeedPenaltyMultiplier => speedPenaltyMultiplier;
    public FactionType FactionType { get; set; }
    public int CurrentAmmo { get; private set; }
    public bool IsRealoding { get; private set; }

    /// <summary>Whether the character pulls the trigger.</summary>
    public bool IsShooting { get; set; } = true;
    public float DamageMultiplier { get; set; } = 1;

    public bool CanShoot => CanPlayAnimation && Host.Time.Now > nextShootTime;

    /// <summary>Like <see cref="CanShoot"/>, but also true during the pause between two shots.</summary>
    public bool CanPlayAnimation => !IsRealoding && IsShooting && CurrentAmmo > 0;

    /// <summary>Raised when the magazine is empty.</summary>
    public event Action OnRealoadRequested = static () => { };

    public virtual void Initialize(SceneObject owner, IBulletFactory bulletFactory, ISoundPlayer soundPlayer, FactionType factionType)
    {
        this.owner = owner;
        this.bulletFactory = bulletFactory;
        this.soundPlayer = soundPlayer;
        FactionType = factionType;
    }

    public void Initialize(int currentAmmo) => CurrentAmmo = currentAmmo;

    /// <returns>Whether the weapon could fire again at once.</returns>
    public virtual bool TryToShoot(Vector3 direction)
    {
        if (CanShoot)
        {
            CurrentAmmo--;
            nextShootTime = Host.Time.Now + fireRate;
            ShotInternal(direction);
            ShotSound();
        }
        return CanShoot;
    }

    /// <summary>Shows flying shells while the weapon fires.</summary>
    public void HandleVFX(bool isShooting)
    {
        if (shellsVFX is null || shellsVFX.IsPlaying == isShooting)
            return;
        if (isShooting)
            shellsVFX.Play();
        else
            shellsVFX.Stop();
    }

    public void StartRealod()
    {
        if (realodSound is not null)
            soundPlayer.PlayOneShot(realodSound, Muzzle.Position, 1);
        IsRealoding = true;
        endRealodTime = Host.Time.Now + realodTime;
    }

    /// <summary>Fills the magazine at once.</summary>
    public void Realod()
    {
        CurrentAmmo = maxAmmo;
        realodRequested = false;
        IsRealoding = false;
    }

    protected override void Wake() => Realod();

    protected override void TurnedOff() => DamageMultiplier = 1;

    protected override void EachFrame()
    {
        if (IsRealoding && Host.Time.Now < endRealodTime)
            return;
        if (IsRealoding)
            Realod();
        if (CurrentAmmo != 0 || realodRequested)
            return;
        realodRequested = true;
        OnRealoadRequested();
    }

    protected virtual void ShotInternal(Vector3 direction) =>
        bulletFactory.SpawnBullet(owner, direction, Muzzle.Position, (int)bulletType, DamageMultiplier);

    protected void ShotSound()
    {
        if (shotSound is not null)
            soundPlayer.PlayOneShot(shotSound, Muzzle.Position, 1);
    }

    Transform Muzzle => firePoint ?? Transform;
}
