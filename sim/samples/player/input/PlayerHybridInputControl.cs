using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Hands what the player wants of his car from the car's entity to its scene body.</summary>
public sealed class PlayerHybridInputControl : SceneComponent, IVehicleInput
{
    IHybridEntityRef? vehicleEntityRef;

    public float Throttle { get; set; }
    public float Steering { get; set; }
    public bool Handbrake { get; set; }

    public void SetEntityRef(IHybridEntityRef hybridEntityRef) => vehicleEntityRef = hybridEntityRef;

    /// <summary>Off, the car stands with its handbrake on.</summary>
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
