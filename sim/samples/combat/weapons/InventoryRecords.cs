namespace Streethaul.Sim.Samples;

public enum WeaponType
{
    /// <summary>No weapon.</summary>
    Default = 0,
    Revolver = 1,
    TommyGun = 2,
}

public enum BulletType
{
    Default = 0,
}

public enum ItemType
{
    Default = 0,
    Weapon = 1,
}

[Flags]
public enum ItemSettingFlags
{
    NoFlags = 1,

    /// <summary>A character may carry several of these items.</summary>
    AllowDuplicate = 2,
}

/// <summary>An item that a character carries.</summary>
public class ItemBase
{
    public ItemType ItemType;
    public string? ItemId;
    public ItemSettingFlags ItemConsumeType;

    /// <summary>Copies the item with all that it contains.</summary>
    internal virtual ItemBase Copy() => (ItemBase)MemberwiseClone();
}

public sealed class WeaponData(int ammo)
{
    public int Ammo = ammo;
}

public sealed class WeaponItem(WeaponType weaponType, WeaponData weaponData) : ItemBase
{
    public WeaponType WeaponType = weaponType;
    public WeaponData WeaponData = weaponData;

    internal override ItemBase Copy()
    {
        var copy = (WeaponItem)base.Copy();
        copy.WeaponData = new WeaponData(WeaponData.Ammo);
        return copy;
    }
}

/// <summary>The numbers under which the animator knows weapons; -1 for no weapon.</summary>
public static class WeaponAnimatorID
{
    public static int GetID(WeaponType weaponType) => weaponType switch
    {
        WeaponType.Revolver => 0,
        WeaponType.TommyGun => 1,
        _ => -1,
    };
}
