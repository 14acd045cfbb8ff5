namespace Streethaul.Sim.Vehicles;

/// <summary>Also passes on what the entity's driver does, and finds the car's lamps.</summary>
public sealed class CarEntityAdapter : PhysicsHybridEntityAdapter
{
    /// <summary>On the object that has the lamps.</summary>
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

    /// <summary>The physics waits for the first cull state.</summary>
    public override void InitializeEntity(Entity entity, EntityCommandBuffer commands) =>
        commands.Add(entity, new CarEntityAdapterRef { Value = this });

    public override void Reset()
    {
        base.Reset();
        carLightBase = Object.GetInChildren<CarLightBase>(includeInactive: true).FirstOrDefault();
    }
}
