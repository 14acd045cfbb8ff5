using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Makes the player get into a car, and all occupants get out of it.</summary>
public interface IPlayerInteractCarService
{
    /// <param name="onEnter">Called with the character when it sits in the car.</param>
    /// <returns>Whether there was a free seat.</returns>
    bool EnterCar(SceneObject? car, SceneObject? sourceNpc, Action<SceneObject?>? onEnter = null);

    /// <param name="onExit">Called with each character that has got out.</param>
    void ExitCar(SceneObject? car, Action<SceneObject?>? onExit = null);
}

public sealed class PlayerInteractCarService : SceneComponent, IPlayerInteractCarService
{
    public bool EnterCar(SceneObject? car, SceneObject? enteredNpc, Action<SceneObject?>? onEnter = null)
    {
        if (car?.Get<ICarSlots>() is not { } seats)
            return false;
        if (enteredNpc?.Get<INpcIDProvider>() is not { } provider)
        {
            Log.Error("PlayerInteractCarService. The car can't be entered. INpcIDProvider not found. "
                + "Add 'NpcCustomIDComponent' component to your character & enter id according to PlayerNpcCarFactory");
            return false;
        }
        return seats.EnterCar(provider.ID, enteredNpc, driver: true, seat =>
        {
            car.Get<IVehicleInput>()?.SwitchEnabledState(true);
            onEnter?.Invoke(seat.EnteredSourceNpc);
        }) is not null;
    }

    public void ExitCar(SceneObject? car, Action<SceneObject?>? onExit = null)
    {
        car?.Get<IVehicleInput>()?.SwitchEnabledState(false);
        car?.Get<ICarSlots>()?.ExitCarAll(includeDrive: true, onExit is null ? null : (exitedNpc, _) => onExit(exitedNpc));
    }
}
