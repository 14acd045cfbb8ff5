namespace Streethaul.Sim.Samples;

/// <summary>Saves in the session which weapons the characters select and put away.</summary>
public sealed class PlayerSessionListener : SceneComponent
{
    PlayerSession? playerSession;

    public void Construct(PlayerSession playerSession)
    {
        this.playerSession = playerSession;
        playerSession.OnNpcLinked += Subscribe;
        playerSession.OnNpcUnlinked += Unsubscribe;
    }

    /// <summary>
    /// The session survives a change of scenes, and the next scene has a listener of its own. So this one has to be unsubscribed.
    /// </summary>
    protected override void Removed()
    {
        if (playerSession is null)
            return;
        playerSession.OnNpcLinked -= Subscribe;
        playerSession.OnNpcUnlinked -= Unsubscribe;
    }

    void Subscribe(NpcBehaviourBase npc)
    {
        // A character from a pool may still have subscriptions from its last use.
        Unsubscribe(npc);
        npc.WeaponHolder.OnSwitchHideState += SwitchHideState;
        npc.WeaponHolder.OnSelectWeapon += SelectWeapon;
    }

    void Unsubscribe(NpcBehaviourBase npc)
    {
        npc.WeaponHolder.OnSwitchHideState -= SwitchHideState;
        npc.WeaponHolder.OnSelectWeapon -= SelectWeapon;
    }

    void SwitchHideState(NpcWeaponHolder holder, bool isHided)
    {
        if (holder.NpcBase.CanControl)
            playerSession!.CurrentSessionData.WeaponIsHided = isHided;
    }

    void SelectWeapon(NpcWeaponHolder holder, WeaponType weaponType) => playerSession!.SaveNpcData(holder.NpcBase);
}
