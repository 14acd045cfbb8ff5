using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>Binds a scene car to its entity, passes the driver's input from the entity to the car, and finds the car's lamps.</summary>
public sealed class CarEntityAdapter : PhysicsHybridEntityAdapter
{
    /// <summary>A component on the object that has the lamps.</summary>
    public CarLightBase? carLightBase;

    IVehicleInput? input;

    public ICarLight? CarLight { get; private set; }

    protected override void Wake()
    {
        input = Get<IVehicleInput>();
        CarLight = carLightBase?.Get<ICarLight>();
    }

    public void UpdateInput(VehicleInputReader driver)
    {
        if (input is null || !((Hybrid.IHybridComponent)this).Enabled)
            return;
        input.Throttle = driver.Throttle;
        input.Steering = driver.SteeringInput;
        input.Handbrake = driver.Handbrake;
    }

    /// <summary>Unlike the base class, leaves the physics off until the first cull state arrives.</summary>
    public override void InitializeEntity(Entity entity, EntityCommandBuffer commands) =>
        commands.Add(entity, new CarEntityAdapterRef { Value = this });

    /// <summary>A trailer and its car are removed together, whichever object is removed first.</summary>
    public override void DestroyEntity()
    {
        if (HasEntity
            && EntityManager.TryRead(RelatedEntity, out TrailerDataComponent trailer)
            && EntityManager.Has<PooledEventTag>(trailer.Owner))
            PoolEntityUtils.DestroyEntity(EntityManager, trailer.Owner);
        base.DestroyEntity();
    }

    /// <summary>Switches the lamps off: the next car that uses this hull may have its engine off, and then doesn't set them.</summary>
    protected override void TurnedOff()
    {
        base.TurnedOff();
        CarLight?.UpdateState(new VehicleLightComponent());
    }

    public override void Reset()
    {
        base.Reset();
        carLightBase = Object.GetInChildren<CarLightBase>(includeInactive: true).FirstOrDefault();
    }
}
