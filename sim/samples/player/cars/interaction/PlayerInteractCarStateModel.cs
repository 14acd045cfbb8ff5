namespace Streethaul.Sim.Samples;

/// <summary>What the player can do about cars, and what he has asked for.</summary>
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
    public void RaiseEnterCar() => Ask(EnterCarState.Enter);
    public void RaiseExitCar() => Ask(EnterCarState.Leave);

    void Ask(EnterCarState state) => entityManager.Write<PlayerEnterCarStateComponent>(playerEnterCarStateEntity).EnterCarState = state;
}
