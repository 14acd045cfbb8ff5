namespace Streethaul.Sim.Samples;

/// <summary>Tells the buttons what the player can do about cars.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class PlayerInteractCarStateListenerSystem : EntitySystem
{
    PlayerInteractCarState previousState;
    Query onFoot = null!;
    PlayerEnterCarStatePresenter playerEnterCarStatePresenter = null!;

    public void Initialize(PlayerEnterCarStatePresenter playerEnterCarStatePresenter)
    {
        this.playerEnterCarStatePresenter = playerEnterCarStatePresenter;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        onFoot = Entities.Query().All<PlayerNpcComponent>();
        RunsOnlyWith(Entities.Query().All<PlayerTag>());
        RunsOnlyWith<PlayerInteractCarStateComponent>();
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        if (onFoot.Count == 1)
        {
            bool hasCar = Entities.Read<PlayerNpcComponent>(onFoot.Single()).AvailableCarEntityIndex != -1;
            var state = hasCar ? PlayerInteractCarState.CloseToCar : PlayerInteractCarState.OutOfCar;
            if (state != previousState)
                playerEnterCarStatePresenter.SwitchPlayerInteractState(previousState = state);
        }
        ref var message = ref Entities.Singleton<PlayerInteractCarStateComponent>().PlayerInteractCarState;
        if (message == PlayerInteractCarState.Default)
            return;

        // What he can do on foot has to be said again after it.
        previousState = message;
        playerEnterCarStatePresenter.SwitchPlayerInteractState(message);
        message = PlayerInteractCarState.Default;
    }
}
