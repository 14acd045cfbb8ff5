namespace Streethaul.Sim.Samples;

/// <summary>Writes down what the band does with its weapons.</summary>
public sealed class PlayerSessionListener : SceneComponent
{
    PlayerSession? playerSession;

    public void Construct(PlayerSession playerSession)
    {
        this.playerSession = playerSession;
        playerSession.OnNpcLinked += Listen;
        playerSession.OnNpcUnlinked += Ignore;
    }

    /// <summary>The session goes on to the next scene, which has a listener of its own.</summary>
    protected override void Removed()
    {
        if (playerSession is null)
            return;
        playerSession.OnNpcLinked -= Listen;
        playerSession.OnNpcUnlinked -= Ignore;
    }

    void Listen(NpcBehaviourBase npc)
    {
        // Whoever comes back from a pool may have been heard before.
        Ignore(npc);
        npc.WeaponHolder.OnSwitchHideState += SwitchHideState;
        npc.WeaponHolder.OnSelectWeapon += SelectWeapon;
    }

    void Ignore(NpcBehaviourBase npc)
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
