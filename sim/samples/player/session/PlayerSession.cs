using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Stores the data of the player and his squad independently of the scene. The characters are created again when they get into a car or out
/// of it, and in every new scene; they then take over this data.
/// </summary>
public sealed class PlayerSession : SceneComponent
{
    public const int InitialPlayerHealth = 9999, InitialBandHealth = 4;

    GlobalSessionPlayerData lastSavedSessionData = new();
    bool isInitialized;

    public GlobalSessionPlayerData CurrentSessionData { get; private set; } = new();

    /// <summary>The car that the player used last.</summary>
    public Entity LastCar { get; set; }

    public event Action<NpcBehaviourBase> OnNpcLinked = static _ => { };
    public event Action<NpcBehaviourBase> OnNpcUnlinked = static _ => { };

    // ---- the whole session ----

    /// <param name="force">Whether an existing session is replaced.</param>
    public void InitSpawnConfig(PlayerSpawnDataConfig config, WeaponFactory weaponFactory, bool force)
    {
        if (isInitialized && !force)
        {
            Log.Info("PlayerSession. Attempt to initialize twice.");
            return;
        }
        isInitialized = true;
        SetInitialData(new SessionBuilder(this, config, weaponFactory, Host.Random).Build());
    }

    public void SetInitialData(GlobalSessionPlayerData playerData)
    {
        CurrentSessionData = playerData;
        lastSavedSessionData = playerData.DeepCopy();
        ResetNpcBinding();
    }

    public void SaveSessionState() => lastSavedSessionData = CurrentSessionData.DeepCopy();

    public void ResetSessionState()
    {
        CurrentSessionData = lastSavedSessionData.DeepCopy();
        ResetNpcBinding();
    }

    void ResetNpcBinding()
    {
        foreach (var character in CurrentSessionData.TotalCharaterData)
            character.WorldNpcRef = null;
    }

    // ---- links between the data and the characters in the scene ----

    public void LinkNpc(NpcBehaviourBase npc)
    {
        if (GetUnlinkedPlayerData() is { } character)
            LinkNpc(npc, character);
    }

    public void LinkNpc(NpcBehaviourBase npc, CharacterSessionData character)
    {
        // Otherwise, the character's health and weapons would also be saved for the member that it was until now.
        if (GetSessionByNpc(npc) is { } former)
            former.WorldNpcRef = null;
        OnNpcLinked(npc);
        npc.Get<IHealth>()?.Initialize(character.CurrentHealth);
        npc.WeaponHolder.IsHided = character.WeaponIsHided;
        var weapons = TryToGetItems<WeaponItem>(character, ItemType.Weapon)!.ToList();
        if (weapons.Count > 0)
        {
            // This is read before the weapon is selected, because the selection saves the ammunition that the new weapon has from its pool.
            var savedAmmo = SavedAmmoOf(character, character.CurrentSelectedWeapon);
            var weapon = npc.WeaponHolder.InitializeWeapon(
                character.CurrentSelectedWeapon,
                [.. weapons.Select(static item => item.WeaponType)]);
            if (savedAmmo is { } ammo)
                weapon?.Initialize(ammo);
        }
        character.WorldNpcRef = npc;
    }

    /// <summary>The first member of the squad that has no character in the scene. The player isn't included.</summary>
    public CharacterSessionData? GetUnlinkedPlayerData() =>
        CurrentSessionData.TotalCharaterData.Skip(1).FirstOrDefault(static character => !character.WorldNpcRef.Exists());

    /// <summary>Replaces a character by another one, which takes over its data.</summary>
    public void UpdateLinkNpc(NpcBehaviourBase sourceNpc, NpcBehaviourBase newNpc)
    {
        SaveNpcData(sourceNpc);
        if (GetSessionByNpc(sourceNpc) is not { } character)
            return;
        OnNpcUnlinked(sourceNpc);
        LinkNpc(newNpc, character);
    }

    public CharacterSessionData? GetSessionByNpc(NpcBehaviourBase? npc) =>
        npc is null ? null : CurrentSessionData.TotalCharaterData.Find(character => character.WorldNpcRef == npc);

    /// <summary>Saves the health and weapons of a character. A dead character keeps the health that was saved last.</summary>
    public bool SaveNpcData(NpcBehaviourBase npc)
    {
        if (GetSessionByNpc(npc) is not { } character)
            return false;
        if (npc.CurrentHealth >= 1)
            character.CurrentHealth = npc.CurrentHealth;
        character.WeaponIsHided = npc.WeaponHolder.IsHided;
        if (npc.WeaponHolder.CurrentWeapon is { } weapon)
        {
            if (TryToGetItem(character, weapon.WeaponType) is not WeaponItem item)
                return true;
            character.CurrentSelectedWeapon = weapon.WeaponType;
            item.WeaponData.Ammo = weapon.CurrentAmmo;
        }
        else
            character.CurrentSelectedWeapon = WeaponType.Default;
        return true;
    }

    /// <summary>
    /// Saves the whole squad. It has to be called before another scene is loaded, because hits and shots aren't saved when they happen.
    /// </summary>
    public void SaveBand()
    {
        foreach (var character in CurrentSessionData.TotalCharaterData)
            if (character.WorldNpcRef.Exists())
                SaveNpcData(character.WorldNpcRef);
    }

    // ---- weapons and other items ----

    public void SwitchWeaponHidedState() => SwitchWeaponHidedState(!CurrentSessionData.WeaponIsHided);

    public void SwitchWeaponHidedState(bool isHided)
    {
        CurrentSessionData.WeaponIsHided = isHided;
        foreach (var character in CurrentSessionData.TotalCharaterData)
            if (character.WorldNpcRef.Exists())
                character.WorldNpcRef.WeaponHolder.IsHided = isHided;
    }

    /// <summary>Selects a weapon. It has as much ammunition as when it was used last.</summary>
    public bool TryToSelectWeapon(CharacterSessionData character, WeaponType weaponType)
    {
        if (!character.WorldNpcRef.Exists())
            return true;
        SaveNpcData(character.WorldNpcRef);
        var savedAmmo = SavedAmmoOf(character, weaponType);
        var weapon = character.WorldNpcRef.WeaponHolder.SelectWeapon(weaponType);
        if (savedAmmo is { } ammo)
            weapon?.Initialize(ammo);
        return true;
    }

    int? SavedAmmoOf(CharacterSessionData character, WeaponType weaponType) =>
        TryToGetItem<WeaponItem>(character, weaponType)?.WeaponData.Ammo;

    public bool TryToAddItems(CharacterSessionData? character, IEnumerable<ItemBase> items)
    {
        if (character is null)
            return false;
        foreach (var item in items)
            TryToAddItem(character, item);
        return true;
    }

    public bool TryToAddItem(NpcBehaviourBase npc, ItemBase item) => TryToAddItem(GetSessionByNpc(npc), item);

    public bool TryToAddItem(CharacterSessionData? character, ItemBase item)
    {
        if (character is null)
            return false;
        var mayHaveSeveral = item.ItemConsumeType.HasFlag(ItemSettingFlags.AllowDuplicate);
        if (!mayHaveSeveral && character.Items.Exists(other => other.ItemId == item.ItemId))
            return false;
        character.Items.Add(item);
        return true;
    }

    public ItemBase? TryToGetItem(NpcBehaviourBase npc, object itemId) => TryToGetItem(GetSessionByNpc(npc), itemId);

    /// <param name="itemId">An object of any type. It is compared by its text.</param>
    public ItemBase? TryToGetItem(CharacterSessionData? character, object itemId)
    {
        var id = itemId.ToString();
        return character?.Items.Find(item => item.ItemId == id);
    }

    public T? TryToGetItem<T>(CharacterSessionData? character, object itemId) where T : ItemBase => TryToGetItem(character, itemId) as T;

    public T? TryToGetItem<T>(CharacterSessionData? character, ItemType itemType, int index) where T : ItemBase =>
        TryToGetItems<T>(character, itemType)?.ElementAtOrDefault(index);

    /// <summary>Returns null if the character is null.</summary>
    public IEnumerable<T>? TryToGetItems<T>(CharacterSessionData? character, ItemType itemType) where T : ItemBase =>
        character?.Items.Where(item => item.ItemType == itemType).OfType<T>();

    public bool TryToSelectItem<T>(CharacterSessionData? character, object itemId) where T : ItemBase =>
        character is not null && TryToGetItem<T>(character, itemId) is WeaponItem { ItemType: ItemType.Weapon } weapon
            && TryToSelectWeapon(character, weapon.WeaponType);

    public static List<WeaponItem> GetWeaponData(BandCharacterSpawnData character) =>
        [.. character.WeaponData.Select(static pair => SessionBuilder.MakeWeapon(pair.Key, pair.Value.Ammo))];

    // ---- the player's car ----

    /// <summary>Saves the player's last car. It has to be called before another scene is loaded. A destroyed car isn't saved.</summary>
    public void SaveLastCarData()
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        CurrentSessionData.CarData = null;
        if (!entities.Exists(LastCar) || !entities.Has<HealthComponent>(LastCar) || !entities.Has<CarModelComponent>(LastCar))
            return;
        var health = entities.Read<HealthComponent>(LastCar).Value;
        if (health < 1)
            return;
        var pose = entities.Read<LocalToWorld>(LastCar);
        CurrentSessionData.CarData = new CarData
        {
            HasData = true,
            CarModel = entities.Read<CarModelComponent>(LastCar).Value,
            CurrentHealth = health,
            Position = pose.Position,
            Rotation = Rotations.Look(pose.Forward, pose.Up),
        };
    }
}
