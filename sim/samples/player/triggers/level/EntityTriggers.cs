using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples.Level;

/// <summary>What one type of trigger does.</summary>
public interface IEntityTrigger
{
    void Process(Entity triggerEntity);
}

/// <summary>The player takes it.</summary>
public sealed class ItemTrigger(EntityManager entityManager) : IEntityTrigger
{
    public void Process(Entity triggerEntity) => TakeItem(triggerEntity);
    public void TakeItem(Entity item) => entityManager.SetEnabled<ItemTakenTag>(item, true);
}

/// <summary>Leads into another scene. The player finds his car again when he comes back.</summary>
public sealed class LoadSceneTrigger(PlayerSession playerSession, ISceneService sceneService, EntityManager entityManager) : IEntityTrigger
{
    public void Process(Entity triggerEntity)
    {
        if (!entityManager.Has<LoadSceneDataComponent>(triggerEntity))
            return;
        playerSession.SaveBand();

        // Whoever has used no car here finds the one that he had left before.
        if (playerSession.LastCar != Entity.Null)
            playerSession.SaveLastCarData();
        playerSession.LastCar = Entity.Null;
        playerSession.CurrentSessionData.CurrentState = SessionState.Free;
        sceneService.LoadScene(entityManager.Read<LoadSceneDataComponent>(triggerEntity).SceneName);
    }
}
