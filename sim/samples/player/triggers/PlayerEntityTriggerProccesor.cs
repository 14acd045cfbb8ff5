using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Samples.Level;

namespace Streethaul.Sim.Samples;

/// <summary>Executes the actions of triggers that the player enters.</summary>
public interface IPlayerEntityTriggerProccesor
{
    /// <summary>
    /// Whether the next automatic trigger is ignored. This is set when the player spawns, because he may spawn in a trigger.
    /// </summary>
    bool TriggerIsBlocked { get; set; }
    void ProcessTrigger(Entity triggerEntity);
    void ProcessExitTrigger();
}

public sealed class PlayerEntityTriggerProccesor : IPlayerEntityTriggerProccesor
{
    const string ENTER_TEXT = "Enter", TAKE_TEXT = "Take";

    readonly PlayerInteractTriggerPresenter playerInteractTriggerPresenter;
    readonly PlayerSession playerSession;
    readonly EntityManager entityManager;
    readonly Dictionary<TriggerType, IEntityTrigger> triggers;

    /// <summary>The trigger in which the player is now.</summary>
    Entity lastTriggerEntity;

    public PlayerEntityTriggerProccesor(PlayerInteractTriggerPresenter playerInteractTriggerPresenter, PlayerSession playerSession,
        ISceneService sceneService)
    {
        this.playerInteractTriggerPresenter = playerInteractTriggerPresenter;
        this.playerSession = playerSession;
        entityManager = DefaultWorldHolder.Of(playerSession.Host).Entities;
        triggers = new()
        {
            [TriggerType.LoadScene] = new LoadSceneTrigger(playerSession, sceneService, entityManager),
            [TriggerType.Item] = new ItemTrigger(entityManager),
        };
    }

    public bool TriggerIsBlocked { get; set; }

    public void ProcessTrigger(Entity triggerEntity)
    {
        if (triggerEntity == lastTriggerEntity)
            return;
        lastTriggerEntity = triggerEntity;
        if (!entityManager.TryRead(triggerEntity, out TriggerComponent trigger))
            return;
        var position = entityManager.Read<LocalToWorld>(triggerEntity).Position;
        playerSession.CurrentSessionData.SpawnPosition = position;
        if (trigger is { AvailableByDefault: false, IsClosed: true })
            return;
        if (trigger.InteractType == TriggerInteractType.Manual)
            playerInteractTriggerPresenter.SetWorldButton(position, () => HandleClick(triggerEntity, trigger.TriggerType),
                trigger.TriggerType == TriggerType.Item ? TAKE_TEXT : ENTER_TEXT);
        else if (TriggerIsBlocked)
            TriggerIsBlocked = false;
        else
            ProcessTrigger(triggerEntity, trigger.TriggerType);
    }

    public void ProcessExitTrigger()
    {
        lastTriggerEntity = Entity.Null;
        playerInteractTriggerPresenter.SwitchWorldButtonState(false);
    }

    /// <summary>The button is hidden, so that an item can't be taken twice.</summary>
    void HandleClick(Entity trigger, TriggerType type)
    {
        playerInteractTriggerPresenter.SwitchWorldButtonState(false);
        ProcessTrigger(trigger, type);
    }

    void ProcessTrigger(Entity trigger, TriggerType type)
    {
        if (entityManager.Exists(trigger))
            triggers.GetValueOrDefault(type)?.Process(trigger);
    }
}
