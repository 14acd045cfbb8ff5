using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Somebody has to keep it: it works by what it hears.</summary>
public interface IPlayerSceneInteractListener;

/// <summary>
/// Brings together what stands in front of the player, what he is offered, and the cars, where all of them are scene objects.
/// </summary>
public sealed class PlayerSceneInteractListener : IPlayerSceneInteractListener
{
    readonly PlayerEnterCarStatePresenter playerEnterCarStatePresenter;
    readonly IPlayerInteractCarService playerInteractCarService;
    readonly ISceneCarConverter carConverter;

    /// <summary>The one in front of him, and the one that he drives.</summary>
    SceneObject? lastCar;
    SceneObject? actor;
    IPlayerInteractCaster? playerInteractor;
    bool isEntering;

    public PlayerSceneInteractListener(PlayerEnterCarStatePresenter playerEnterCarStatePresenter, PlayerActorTracker playerActorTracker,
        IPlayerInteractCarService playerInteractCarService, ISceneCarConverter carConverter)
    {
        this.playerEnterCarStatePresenter = playerEnterCarStatePresenter;
        this.playerInteractCarService = playerInteractCarService;
        this.carConverter = carConverter;
        playerActorTracker.OnSwitchActor += Follow;
        playerEnterCarStatePresenter.OnEnter += Enter;
        playerEnterCarStatePresenter.OnExit += Exit;
    }

    void Follow(SceneObject? newActor)
    {
        if (playerInteractor is not null)
            playerInteractor.OnCastStateChanged -= CastChanged;
        actor = newActor;
        playerInteractor = newActor?.Get<IPlayerInteractCaster>();
        if (playerInteractor is not null)
            playerInteractor.OnCastStateChanged += CastChanged;
        if (isEntering)
            return;

        // He may start in a car, or be thrown out of it.
        bool isInCar = newActor?.Get<IVehicleInput>() is not null;
        if (isInCar)
            lastCar = newActor;
        playerEnterCarStatePresenter.SwitchPlayerInteractState(isInCar ? PlayerInteractCarState.InCar : PlayerInteractCarState.Default);
    }

    void CastChanged(SceneObject? seen)
    {
        lastCar = seen?.Get<IVehicleInput>() is null ? null : seen;
        playerEnterCarStatePresenter.SwitchPlayerInteractState(
            lastCar is null ? PlayerInteractCarState.Default : PlayerInteractCarState.CloseToCar);
    }

    void Enter()
    {
        if (!lastCar.Exists())
            return;
        var car = lastCar;
        var caster = playerInteractor;
        isEntering = true;
        carConverter.EnterCar(car, CarType.Player);
        caster?.SwitchEnabledState(false);
        playerEnterCarStatePresenter.SwitchPlayerInteractState(PlayerInteractCarState.Default);
        bool found = playerInteractCarService.EnterCar(
            car,
            actor,
            _ => playerEnterCarStatePresenter.SwitchPlayerInteractState(PlayerInteractCarState.InCar));
        isEntering = false;
        if (found)
            return;
        caster?.SwitchEnabledState(true);
        carConverter.ExitCar(car, CarType.Player);
    }

    void Exit()
    {
        if (!lastCar.Exists())
            return;
        var car = lastCar;
        playerEnterCarStatePresenter.SwitchPlayerInteractState(PlayerInteractCarState.Default);
        playerInteractCarService.ExitCar(car, static left => left?.Get<IPlayerInteractCaster>()?.SwitchEnabledState(true));
        carConverter.ExitCar(car, CarType.Player);
    }
}
