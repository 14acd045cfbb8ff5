/*
 * Turns button clicks and calls of InteractCar into requests to enter or leave a car, and shows
 * the button that fits the player's state. A click travels from the view's event to RaiseEnterCar
 * or RaiseExitCar, which write the request through the model and then raise OnEnter or OnExit.
 * PlayerSceneInteractListener handles those events and reports the resulting state back through
 * SwitchPlayerInteractState.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Lets the player get into a car and out of it, by a button or a key.</summary>
public sealed class PlayerEnterCarStatePresenter : SceneComponent
{
    PlayerInteractCarStateModel? playerStateModel;

    public InteractVehicleButtonsView carInteractButtonsView = null!;

    public event Action OnEnter = static () => { };
    public event Action OnExit = static () => { };

    /// <summary>
    /// Built on first access and then kept, because each new model creates another entity.
    /// </summary>
    public PlayerInteractCarStateModel PlayerStateModel =>
        playerStateModel ??= new PlayerInteractCarStateModel(DefaultWorldHolder.Of(Host).Entities);

    public void SwitchPlayerInteractState(PlayerInteractCarState state)
    {
        PlayerStateModel.SetInteractState(state);
        // Default matches neither comparison, so it hides both buttons.
        SwitchExitCarButton(state == PlayerInteractCarState.InCar);
        SwitchEnterCarButton(state == PlayerInteractCarState.CloseToCar);
    }

    /// <summary>Gets into the car or out of it, whichever is possible.</summary>
    public void InteractCar()
    {
        // Entering can set the state to InCar before RaiseEnterCar returns; the else keeps the
        // same call from leaving the car again.
        if (PlayerStateModel.PlayerInteractCarState == PlayerInteractCarState.CloseToCar)
            RaiseEnterCar();
        else if (PlayerStateModel.PlayerInteractCarState == PlayerInteractCarState.InCar)
            RaiseExitCar();
    }

    public void SwitchEnterCarButton(bool isActive) => carInteractButtonsView.SwitchEnterCarButton(isActive);
    public void SwitchExitCarButton(bool isActive) => carInteractButtonsView.SwitchExitCarButton(isActive);

    protected override void Wake()
    {
        carInteractButtonsView.OnEnterClicked += RaiseEnterCar;
        carInteractButtonsView.OnExitClicked += RaiseExitCar;
    }

    void RaiseEnterCar()
    {
        PlayerStateModel.RaiseEnterCar();
        OnEnter();
    }

    void RaiseExitCar()
    {
        PlayerStateModel.RaiseExitCar();
        OnExit();
    }
}

/// <summary>The buttons for getting into a car and out of it.</summary>
public sealed class InteractVehicleButtonsView : SceneComponent
{
    public Button exitCarButton = null!;
    public Button enterCarButton = null!;

    public event Action OnEnterClicked = static () => { };
    public event Action OnExitClicked = static () => { };

    public void SwitchExitCarButton(bool isActive) => Switch(exitCarButton, isActive);
    public void SwitchEnterCarButton(bool isActive) => Switch(enterCarButton, isActive);

    protected override void Wake()
    {
        // The lambda reads the event at each click, so handlers added after Wake are called too.
        exitCarButton.Clicked += () => OnExitClicked();
        enterCarButton.Clicked += () => OnEnterClicked();
    }

    static void Switch(Button button, bool isActive)
    {
        if (button.Object.IsActive != isActive)
            button.Object.SetActive(isActive);
    }
}
