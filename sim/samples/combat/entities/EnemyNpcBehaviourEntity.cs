namespace Streethaul.Sim.Samples;

/// <summary>An enemy that the scene sends into a fight and calls back.</summary>
public class EnemyNpcBehaviourEntity : NpcBehaviourEntity
{
    bool inCombat;

    /// <summary>Whether the character walks to a destination while it doesn't fight.</summary>
    public bool ShouldMoving { get; set; }

    /// <summary>Whether the character fights: it draws its weapon and attacks the nearest character on the player's side.</summary>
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

    /// <summary>The object returns to its pool, and its next user must not start in a fight.</summary>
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
