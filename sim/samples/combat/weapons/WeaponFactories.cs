namespace Streethaul.Sim.Samples;

/// <summary>Hands out guns.</summary>
public sealed class WeaponFactory : SimpleEnumKeyFactoryBase<WeaponType, Weapon>
{
    static readonly WeaponType[] all = Enum.GetValues<WeaponType>();

    public FactoryDataDictionary weaponTemplates = [];

    /// <summary>Full magazines, told by the weapons themselves when they are first made.</summary>
    readonly Dictionary<WeaponType, int> magazines = [];

    protected override AbstractSerializableDictionary<WeaponType, Template?> Templates => weaponTemplates;

    public static WeaponType GetRandomWeaponType(Random random) => all[random.Next(all.Length)];

    public Weapon? GetRandomWeapon() => Get(GetRandomWeaponType(Host.Random));

    /// <summary>0 for a type that it doesn't have.</summary>
    public int GetMaxAmmoWeapon(WeaponType weaponType)
    {
        if (magazines.TryGetValue(weaponType, out int known))
            return known;
        if (Get(weaponType) is not { } weapon)
            return 0;
        ObjectPoolHelper.ReturnToPool(weapon.Object);
        return magazines[weaponType] = weapon.MaxAmmo;
    }
}

/// <summary>Hands out bullets that are scene objects.</summary>
public sealed class BulletFactory : SimpleEnumKeyFactoryBase<BulletType, BulletBehaviourBase>, IBulletFactory
{
    public FactoryDataDictionary bulletTemplates = [];

    protected override AbstractSerializableDictionary<BulletType, Template?> Templates => bulletTemplates;

    public void SpawnBullet(SceneObject owner, Vector3 heading, Vector3 spawnPosition, int bulletType, float damageMultiplier) =>
        Get((BulletType)bulletType)?.Initialize(owner, heading, spawnPosition, damageMultiplier);
}

/// <summary>Sends a bullet off, whatever bullets are in this scene.</summary>
public interface IBulletFactory
{
    /// <param name="bulletType">A <see cref="BulletType"/>.</param>
    void SpawnBullet(SceneObject owner, Vector3 heading, Vector3 spawnPosition, int bulletType, float damageMultiplier);
}
