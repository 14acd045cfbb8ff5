namespace Streethaul.Sim.Samples;

/// <summary>An enemy, whom the scene sends into a fight and calls back.</summary>
public class EnemyNpcBehaviourEntity : NpcBehaviourEntity
{
    bool inCombat;

    /// <summary>He has somewhere to go while he doesn't fight.</summary>
    public bool ShouldMoving { get; set; }

    /// <summary>He draws his weapon, and goes for whoever is nearest on the player's side.</summary>
    public bool InCombat
    {
        get => inCombat;
        set
        {
            inCombat = value;
            WeaponHolder.SwitchVisibleState(value);
            if (!HasEntity)
                return;
            var entities = DefaultWorldHolder.Of(Host).Entities;
            if (value)
            {
                entities.Add<EnemyNpcCombatStateTag>(RelatedEntity);
                return;
            }
            entities.Write<NpcTargetComponent>(RelatedEntity) = default;
            entities.TryToRemoveComponent<EnemyNpcCombatStateTag>(RelatedEntity);
        }
    }

    protected override void Wake()
    {
        if (WeaponHolder is not null)
            return;
        base.Wake();
        InCombat = false;
    }

    /// <summary>Who takes his place begins in peace.</summary>
    protected override void TurnedOff()
    {
        inCombat = false;
        base.TurnedOff();
    }

    protected override void EachFrame()
    {
        if (!inCombat && !ShouldMoving)
            return;
        if (inCombat && !ShouldMoving && !WeaponHolder.IsHided && AnimatorWeaponIndex != WeaponHolder.CurrentAnimatorWeaponID)
            SetAnimatorWeaponIndex();
        base.EachFrame();
    }
}
