namespace Streethaul.Sim.Samples;

/// <summary>
/// Lets the player select a weapon by buttons and number keys. The buttons are hidden while he has no character but only a camera and, if
/// <see cref="hideVehicleUI"/> is set, while he sits in a car.
/// </summary>
public sealed class PlayerWeaponPresenter : SceneComponent
{
    PlayerActorTracker? playerActorTracker;
    PlayerSession playerSession = null!;

    public PlayerSelectWeaponView playerSelectWeaponView = null!;
    public bool hideVehicleUI;

    CharacterSessionData? Player => playerSession.CurrentSessionData.CurrentSelectedPlayer;

    public void Construct(PlayerActorTracker playerActorTracker, PlayerSession playerSession)
    {
        this.playerActorTracker = playerActorTracker;
        this.playerSession = playerSession;
        if (IsActiveAndEnabled)
            TurnedOn();
    }

    public void SwitchActivePanelState(bool isActive) => playerSelectWeaponView.SwitchActivePanelState(isActive);

    /// <param name="index">0 puts the weapon away, 1 selects the first weapon.</param>
    public void TryToSelectWeapon(int index)
    {
        if (Player is null)
            return;
        if (index == 0)
        {
            HideWeapon();
            SelectWeapon(WeaponType.Default);
        }
        else if (playerSession.TryToGetItem<WeaponItem>(Player, ItemType.Weapon, index - 1) is { } item)
            SelectWeapon(item.WeaponType);
    }

    /// <summary>Selects the next weapon or, with -1, the previous one. After the last one, the weapon is put away.</summary>
    public void SelectNext(int step)
    {
        if (Player is not { } player)
            return;
        var weapons = playerSession.TryToGetItems<WeaponItem>(player, ItemType.Weapon)!.Select(static item => item.WeaponType).ToList();
        var selected = weapons.IndexOf(player.CurrentSelectedWeapon) + 1;
        TryToSelectWeapon((selected + step + weapons.Count + 1) % (weapons.Count + 1));
    }

    protected override void TurnedOn()
    {
        if (playerActorTracker is null)
            return;
        playerActorTracker.OnSwitchActor += SwitchActor;
        // The component is disabled while the city loads, and the player may have got his character in the meantime.
        if (playerActorTracker.Actor is { } actor)
            SwitchActor(actor);
    }

    protected override void TurnedOff()
    {
        if (playerActorTracker is not null)
            playerActorTracker.OnSwitchActor -= SwitchActor;
    }

    protected override void FirstFrame()
    {
        playerSelectWeaponView.OnHideWeapon += HideWeapon;
        playerSelectWeaponView.OnSelectWeapon += SelectWeapon;
    }

    void SwitchActor(SceneObject? newActor)
    {
        var isShown = newActor?.Get<PlayerActor>() is { IsCamera: false } actor && !(hideVehicleUI && actor.CarSlots is not null);
        if (isShown)
            ShowWeapons(newActor!);
        SwitchActivePanelState(isShown);
    }

    void ShowWeapons(SceneObject newActor)
    {
        if (Player is not { } player)
        {
            Log.Error($"OnSwitchTarget {newActor.Name} CurrentSelectedPlayer is null");
            return;
        }
        playerSelectWeaponView.InitPanel(playerSession.TryToGetItems<WeaponItem>(player, ItemType.Weapon)!);
        SelectWeapon(player.CurrentSelectedWeapon);
    }

    void HideWeapon() => playerSession.SwitchWeaponHidedState(true);

    void SelectWeapon(WeaponType weaponType)
    {
        if (Player is not { } player)
        {
            Log.Error($"OnSelectWeapon {weaponType} CurrentSelectedPlayer is null");
            return;
        }
        if (weaponType == WeaponType.Default)
            playerSession.TryToSelectWeapon(player, WeaponType.Default);
        else
            playerSession.TryToSelectItem<WeaponItem>(player, weaponType);
        playerSelectWeaponView.TryToSelectButton(weaponType, true);
    }
}
