/*
 * Two sources feed the presenter: whether a car is available while exactly one character is on
 * foot, and single messages left in the PlayerInteractCarStateComponent singleton, as
 * PlayerInteractCarSystem does in Notify. The message is handled last, so it prevails when both
 * occur in one update. Initialize has to supply the presenter first, because OnCreate leaves the
 * system disabled.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Tells the user interface what the player can do with cars.</summary>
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
            var hasCar = Entities.Read<PlayerNpcComponent>(onFoot.Single()).AvailableCarEntityIndex != -1;
            var state = hasCar ? PlayerInteractCarState.CloseToCar : PlayerInteractCarState.OutOfCar;
            if (state != previousState)
                playerEnterCarStatePresenter.SwitchPlayerInteractState(previousState = state);
        }
        // Taken by reference, so that setting Default below clears the singleton itself. A copy
        // would leave the message there, to be shown again in every update.
        ref var message = ref Entities.Singleton<PlayerInteractCarStateComponent>().PlayerInteractCarState;
        if (message == PlayerInteractCarState.Default)
            return;

        // The message is stored as the last state. Otherwise the state on foot wouldn't be shown again after it.
        previousState = message;
        playerEnterCarStatePresenter.SwitchPlayerInteractState(message);
        message = PlayerInteractCarState.Default;
    }
}
