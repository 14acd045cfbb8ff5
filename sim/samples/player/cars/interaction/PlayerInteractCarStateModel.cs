/*
 * Keeps the player's state in memory and writes his enter and leave requests to the component of
 * one entity, which the constructor creates.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Stores what the player can do with cars, and passes his requests to the systems.</summary>
public sealed class PlayerInteractCarStateModel
{
    readonly EntityManager entityManager;
    readonly Entity playerEnterCarStateEntity;

    public PlayerInteractCarStateModel(EntityManager entityManager)
    {
        this.entityManager = entityManager;
        playerEnterCarStateEntity = entityManager.Create(ComponentType.Of<PlayerEnterCarStateComponent>());
    }

    public PlayerInteractCarState PlayerInteractCarState { get; private set; }

    public void SetInteractState(PlayerInteractCarState state) => PlayerInteractCarState = state;
    public void RaiseEnterCar() => Request(EnterCarState.Enter);
    public void RaiseExitCar() => Request(EnterCarState.Leave);

    /// <summary>
    /// There is one field and no queue: Enter followed by Leave, before anything reads it, leaves
    /// just Leave.
    /// </summary>
    void Request(EnterCarState state) => entityManager.Write<PlayerEnterCarStateComponent>(playerEnterCarStateEntity).EnterCarState = state;
}
