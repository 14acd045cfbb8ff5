namespace Streethaul.Sim.Vehicles;

/// <summary>From where the controller of a scene vehicle takes what the driver does.</summary>
public interface IVehicleInput
{
    /// <summary>-1 to 1.</summary>
    float Throttle { get; set; }

    /// <summary>-1 (left) to 1 (right).</summary>
    float Steering { get; set; }
    bool Handbrake { get; set; }
    void SwitchEnabledState(bool isEnabled);
}

/// <summary>On the scene body of a car: what its entity must know of it.</summary>
public interface IVehicleSettingsProvider
{
    /// <summary>Km/h.</summary>
    float MaxSpeed { get; }

    /// <summary>Degrees.</summary>
    float MaxSteeringAngle { get; }
}

/// <summary>Takes its tuning from another vehicle of the same kind.</summary>
public interface IVehicleSettingsSync
{
    void Sync(object source);
}

/// <summary>Input that somebody else writes: for cars that an entity drives.</summary>
public sealed class TrafficHybridInputControl : SceneComponent, IVehicleInput
{
    public float Throttle { get; set; }
    public float Steering { get; set; }
    public bool Handbrake { get; set; }

    public void SwitchEnabledState(bool isEnabled) => Enabled = isEnabled;
}
