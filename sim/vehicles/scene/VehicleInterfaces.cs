namespace Streethaul.Sim.Vehicles;

/// <summary>The driver's input to the controller of a scene vehicle.</summary>
public interface IVehicleInput
{
    /// <summary>-1 to 1.</summary>
    float Throttle { get; set; }

    /// <summary>-1 (left) to 1 (right).</summary>
    float Steering { get; set; }
    bool Handbrake { get; set; }
    void SwitchEnabledState(bool isEnabled);
}

/// <summary>On the scene object of a car: the settings that its entity needs.</summary>
public interface IVehicleSettingsProvider
{
    /// <summary>Km/h.</summary>
    float MaxSpeed { get; }

    /// <summary>Degrees.</summary>
    float MaxSteeringAngle { get; }
}

/// <summary>Copies its tuning from another vehicle of the same kind.</summary>
public interface IVehicleSettingsSync
{
    void Sync(object source);
}

/// <summary>Input that other code sets, for scene cars that are driven by their entity.</summary>
public sealed class TrafficHybridInputControl : SceneComponent, IVehicleInput
{
    public float Throttle { get; set; }
    public float Steering { get; set; }
    public bool Handbrake { get; set; }

    public void SwitchEnabledState(bool isEnabled) => Enabled = isEnabled;
}
