using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Passes the driving input from the entity of the player's car to its scene object.</summary>
public sealed class PlayerHybridInputControl : SceneComponent, IVehicleInput
{
    IHybridEntityRef? vehicleEntityRef;

    public float Throttle { get; set; }
    public float Steering { get; set; }
    public bool Handbrake { get; set; }

    public void SetEntityRef(IHybridEntityRef hybridEntityRef) => vehicleEntityRef = hybridEntityRef;

    /// <summary>A car without input stands with its handbrake on.</summary>
    public void SwitchEnabledState(bool isEnabled)
    {
        Enabled = isEnabled;
        if (isEnabled)
            return;
        Throttle = 0;
        Steering = 0;
        Handbrake = true;
    }

    protected override void Wake() => vehicleEntityRef ??= Get<IHybridEntityRef>();

    protected override void EachFrame()
    {
        if (vehicleEntityRef is not { HasEntity: true } car)
            return;
        if (!DefaultWorldHolder.Of(Host).Entities.TryRead(car.RelatedEntity, out VehicleInputReader input))
            return;
        Throttle = input.Throttle;
        Steering = input.SteeringInput;
        Handbrake = input.Handbrake;
    }
}
