namespace Streethaul.Sim.Samples;

/// <summary>Creates weapons, or takes them from their pools.</summary>
public sealed class WeaponFactory : SimpleEnumKeyFactoryBase<WeaponType, Weapon>
{
    static readonly WeaponType[] all = Enum.GetValues<WeaponType>();

    public FactoryDataDictionary weaponTemplates = [];

    /// <summary>The sizes of the magazines, read from each type of weapon when it is first needed.</summary>
    readonly Dictionary<WeaponType, int> magazines = [];

    protected override AbstractSerializableDictionary<WeaponType, Template?> Templates => weaponTemplates;

    public static WeaponType GetRandomWeaponType(Random random) => all[random.Next(all.Length)];

    public Weapon? GetRandomWeapon() => Get(GetRandomWeaponType(Host.Random));

    /// <summary>Returns 0 for an unknown type.</summary>
    public int GetMaxAmmoWeapon(WeaponType weaponType)
    {
        if (magazines.TryGetValue(weaponType, out var known))
            return known;
        if (Get(weaponType) is not { } weapon)
            return 0;
        ObjectPoolHelper.ReturnToPool(weapon.Object);
        return magazines[weaponType] = weapon.MaxAmmo;
    }
}

/// <summary>Creates bullets that are scene objects.</summary>
public sealed class BulletFactory : SimpleEnumKeyFactoryBase<BulletType, BulletBehaviourBase>, IBulletFactory
{
    public FactoryDataDictionary bulletTemplates = [];

    protected override AbstractSerializableDictionary<BulletType, Template?> Templates => bulletTemplates;

    public void SpawnBullet(SceneObject owner, Vector3 heading, Vector3 spawnPosition, int bulletType, float damageMultiplier) =>
        Get((BulletType)bulletType)?.Initialize(owner, heading, spawnPosition, damageMultiplier);
}

/// <summary>Fires bullets. A scene uses either bullets that are entities or bullets that are scene objects.</summary>
public interface IBulletFactory
{
    /// <param name="bulletType">A <see cref="BulletType"/> as a number.</param>
    void SpawnBullet(SceneObject owner, Vector3 heading, Vector3 spawnPosition, int bulletType, float damageMultiplier);
}
