using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Converts cars that are scene objects when the player gets in or out.</summary>
public interface ISceneCarConverter
{
    /// <summary>Returns false if the car was the player's already.</summary>
    bool EnterCar(SceneObject oldCar, CarType newType);
    void ExitCar(SceneObject exitCar, CarType newType);
}

/// <summary>Takes a car out of the traffic. Its driver and its entity are removed, its scene object is kept.</summary>
public abstract class SceneCarConverterBase : ISceneCarConverter
{
    /// <summary>The world with the cars' entities.</summary>
    protected abstract EntityWorld World { get; }

    protected EntityManager EntityManager => World.Entities;

    public virtual bool EnterCar(SceneObject enteredCar, CarType newType)
    {
        if (enteredCar.Get<CarEntityAdapter>() is not { } adapter)
            return false;
        ConvertCar(enteredCar, adapter, newType);
        return true;
    }

    public virtual void ExitCar(SceneObject exitCar, CarType newType) { }

    protected abstract void InitCustomComponents(SceneObject enteredCar, int carModel, CarType newType);

    void ConvertCar(SceneObject enteredCar, CarEntityAdapter adapter, CarType carType)
    {
        var model = EntityManager.Read<CarModelComponent>(adapter.RelatedEntity).Value;
        DestroyTrafficComponents(enteredCar, adapter);
        InitCustomComponents(enteredCar, model, carType);
    }

    /// <summary>
    /// Destroys the traffic's components at once, and not at the end of the frame. The player's components have the same interfaces, and
    /// other code would find the old ones.
    /// </summary>
    protected virtual void DestroyTrafficComponents(SceneObject enteredCar, CarEntityAdapter adapter)
    {
        // Once the adapter is gone, nothing else would enable the car's physics or switch its indicators off.
        adapter.SetPhysicsState(PhysicsHybridEntityAdapter.PhysicsState.FullEnabled);
        adapter.CarLight?.UpdateState(default);
        EntityManager.Remove<SceneAdapterComponent>(adapter.RelatedEntity);
        adapter.Destroyed = true;
        adapter.DestroyEntityImmediate();
        adapter.DestroyNow();
        enteredCar.Get<PhysicsSwitcher>()?.DestroyNow();
        enteredCar.Get<ScriptSwitcher>()?.DestroyNow();
        enteredCar.Get<PoolableObjectInfo>()?.DestroyNow();
        DestroyInput(enteredCar);
    }

    protected virtual void DestroyInput(SceneObject enteredCar) => (enteredCar.Get<IVehicleInput>() as Component)?.DestroyNow();
}
