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

/// <summary>How an engine sounds. Speeds in kilometres an hour.</summary>
public abstract class EngineSoundSettings : AssetRecord
{
    public float MinPitch { get; set; } = 0.6f;
    public float MaxPitch { get; set; } = 3;

    // The same for engines whose gears can be heard.
    public float GearsMinPitch { get; set; } = 0.8f;
    public float GearsMaxPitch { get; set; } = 1.2f;

    /// <summary>Here the pitch is highest.</summary>
    public float MaxLoadSpeed { get; set; } = 60;

    /// <summary>What all gears cover together.</summary>
    public float GearsMaxLoadSpeed { get; set; } = 120;

    /// <summary>From here on the engine is at its loudest.</summary>
    public float MaxVolumeSpeed { get; set; } = 20;
    public float MinVolume { get; set; } = 0.4f;
    public int GearCount { get; set; } = 5;
}

/// <summary>One car model: its name, and what makes it sound unlike the others.</summary>
public sealed class VehicleData : EngineSoundSettings
{
    public VehicleDataCollection.SettingsType SettingsType;

    /// <summary>The model that lends its settings.</summary>
    public string SourceVehicleID = "";
    public CarSoundDictionary CarSoundData = [];

    /// <summary>Borrowed settings leave no room for own ones.</summary>
    public VehicleDataCollection.SettingsType GetSettingsFlag() =>
        SettingsType.HasFlag(VehicleDataCollection.SettingsType.Overwrite) ? VehicleDataCollection.SettingsType.Overwrite : SettingsType;
}
