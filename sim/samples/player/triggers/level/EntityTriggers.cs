using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples.Level;

/// <summary>The action of one type of trigger.</summary>
public interface IEntityTrigger
{
    void Process(Entity triggerEntity);
}

/// <summary>Marks an item as taken, so that it is removed.</summary>
public sealed class ItemTrigger(EntityManager entityManager) : IEntityTrigger
{
    public void Process(Entity triggerEntity) => TakeItem(triggerEntity);
    public void TakeItem(Entity item) => entityManager.SetEnabled<ItemTakenTag>(item, true);
}

/// <summary>Loads another scene. The player's car is saved, so that he finds it again when he comes back.</summary>
public sealed class LoadSceneTrigger(PlayerSession playerSession, ISceneService sceneService, EntityManager entityManager) : IEntityTrigger
{
    public void Process(Entity triggerEntity)
    {
        if (!entityManager.Has<LoadSceneDataComponent>(triggerEntity))
            return;
        playerSession.SaveBand();

        // If the player used no car in this scene, the car that was saved earlier is kept.
        if (playerSession.LastCar != Entity.Null)
            playerSession.SaveLastCarData();
        playerSession.LastCar = Entity.Null;
        playerSession.CurrentSessionData.CurrentState = SessionState.Free;
        sceneService.LoadScene(entityManager.Read<LoadSceneDataComponent>(triggerEntity).SceneName);
    }
}
