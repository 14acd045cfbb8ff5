using System.Diagnostics.CodeAnalysis;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Connects the player's input with cars that are scene objects. It has no methods, because it only reacts to events.</summary>
public interface IPlayerSceneInteractListener;

/// <summary>
/// Lets the player get into the car in front of him and out of his car, in cities where characters and cars are scene objects.
/// </summary>
public sealed class PlayerSceneInteractListener : IPlayerSceneInteractListener
{
    readonly PlayerEnterCarStatePresenter playerEnterCarStatePresenter;
    readonly IPlayerInteractCarService playerInteractCarService;
    readonly ISceneCarConverter carConverter;

    /// <summary>The car in front of the player or, while he drives, his own car.</summary>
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
        playerActorTracker.OnSwitchActor += ChangeActor;
        playerEnterCarStatePresenter.OnEnter += Enter;
        playerEnterCarStatePresenter.OnExit += Exit;
    }

    /// <summary>Whether somebody can get into this object. A car that has exploded stays in the scene for a few seconds.</summary>
    public static bool IsUsableCar([NotNullWhen(true)] SceneObject? o) =>
        o is { IsDestroyed: false, IsActiveInHierarchy: true }
        && o.Get<IVehicleInput>() is not null
        && o.Get<IHealth>() is not { IsAlive: false };

    void ChangeActor(SceneObject? newActor)
    {
        if (playerInteractor is not null)
            playerInteractor.OnCastStateChanged -= CastChanged;
        actor = newActor;
        playerInteractor = newActor?.Get<IPlayerInteractCaster>();
        if (playerInteractor is not null)
            playerInteractor.OnCastStateChanged += CastChanged;
        if (isEntering)
            return;

        // The player also gets into a car without Enter, if he starts the game there, and out of it without Exit, if it explodes.
        var isInCar = newActor?.Get<IVehicleInput>() is not null;
        if (isInCar)
            lastCar = newActor;
        playerEnterCarStatePresenter.SwitchPlayerInteractState(isInCar ? PlayerInteractCarState.InCar : PlayerInteractCarState.Default);
    }

    void CastChanged(SceneObject? interactable)
    {
        lastCar = IsUsableCar(interactable) ? interactable : null;
        playerEnterCarStatePresenter.SwitchPlayerInteractState(
            lastCar is null ? PlayerInteractCarState.Default : PlayerInteractCarState.CloseToCar);
    }

    void Enter()
    {
        if (!IsUsableCar(lastCar))
            return;
        var car = lastCar;
        var caster = playerInteractor;
        isEntering = true;
        carConverter.EnterCar(car, CarType.Player);
        caster?.SwitchEnabledState(false);
        playerEnterCarStatePresenter.SwitchPlayerInteractState(PlayerInteractCarState.Default);
        var found = playerInteractCarService.EnterCar(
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
        playerInteractCarService.ExitCar(car, static exitedNpc => exitedNpc?.Get<IPlayerInteractCaster>()?.SwitchEnabledState(true));
        carConverter.ExitCar(car, CarType.Player);
    }
}
