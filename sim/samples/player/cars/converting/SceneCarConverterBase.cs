using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Makes scene cars the player's, and lets go of them.</summary>
public interface ISceneCarConverter
{
    /// <summary>False for a car that was the player's already.</summary>
    bool EnterCar(SceneObject oldCar, CarType newType);
    void ExitCar(SceneObject exitCar, CarType newType);
}

/// <summary>Takes a car out of the traffic: its driver and its entity go, its scene object stays.</summary>
public abstract class SceneCarConverterBase : ISceneCarConverter
{
    /// <summary>Where the entities of the cars live.</summary>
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
        int model = EntityManager.Read<CarModelComponent>(adapter.RelatedEntity).Value;
        DestroyTrafficComponents(enteredCar, adapter);
        InitCustomComponents(enteredCar, model, carType);
    }

    /// <summary>All at once: what comes next looks for the player's components under the same interfaces.</summary>
    protected virtual void DestroyTrafficComponents(SceneObject enteredCar, CarEntityAdapter adapter)
    {
        // Nobody else will bring it back into the physics, and put out its indicators.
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
