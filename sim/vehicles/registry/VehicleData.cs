using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Vehicles;

public enum CarSoundType
{
    Ignition = 0,
    Idle = 1,
    Driving = 2,
    Horn = 3,
    EnterCar = 4,
    ExitCar = 5,
}

public sealed class CarSoundDictionary : Dictionary<CarSoundType, SoundData?>;

/// <summary>How an engine sounds. Speeds are in kilometres an hour.</summary>
public abstract class EngineSoundSettings : AssetRecord
{
    public float MinPitch { get; set; } = 0.6f;
    public float MaxPitch { get; set; } = 3;

    // These values replace MinPitch and MaxPitch if the pitch rises anew in each gear.
    public float GearsMinPitch { get; set; } = 0.8f;
    public float GearsMaxPitch { get; set; } = 1.2f;

    /// <summary>The speed at which the pitch is highest.</summary>
    public float MaxLoadSpeed { get; set; } = 60;

    /// <summary>The top speed of the highest gear.</summary>
    public float GearsMaxLoadSpeed { get; set; } = 120;

    /// <summary>The speed from which the engine is loudest.</summary>
    public float MaxVolumeSpeed { get; set; } = 20;
    public float MinVolume { get; set; } = 0.4f;
    public int GearCount { get; set; } = 5;
}

/// <summary>One car model: its name, and the sound settings in which it differs from the others.</summary>
public sealed class VehicleData : EngineSoundSettings
{
    public VehicleDataCollection.SettingsType SettingsType;

    /// <summary>The id of the model whose settings this one uses.</summary>
    public string SourceVehicleID = "";
    public CarSoundDictionary CarSoundData = [];

    /// <summary>A model that uses another model's settings ignores its own.</summary>
    public VehicleDataCollection.SettingsType GetSettingsFlag() =>
        SettingsType.HasFlag(VehicleDataCollection.SettingsType.Overwrite) ? VehicleDataCollection.SettingsType.Overwrite : SettingsType;
}
