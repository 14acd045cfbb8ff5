namespace Streethaul.Sim.Vehicles;

/// <summary>
/// The sounds of all car models, as tables for jobs. Models without their own use the first sound table and the first engine.
/// </summary>
public sealed record CarSharedConfig
{
    public CarSoundConfig[] SoundConfigs { get; init; } = [];
    public BlobEngineSoundData[] SoundEngineConfigs { get; init; } = [];

    /// <summary>Indexed by the model's number.</summary>
    public BlobCarData[] CarDatas { get; init; } = [];
}

public struct CarSharedDataConfigReference
{
    public CarSharedConfig Config;
}

public struct CarSoundConfig
{
    /// <summary>Indexed by <see cref="CarSoundType"/>.</summary>
    public BlobSoundData[] Sounds;
}

public struct BlobSoundData
{
    /// <summary>The id is -1 if there is no sound.</summary>
    public int SoundId;
}

/// <summary>How an engine sounds. Speeds are in metres a second.</summary>
public record struct BlobEngineSoundData
{
    public float MinPitch;
    public float MaxPitch;
    public float MaxLoadSpeed;
    public float MaxVolumeSpeed;
    public float MinVolume;
    public int GearCount;
    public float SpeedPerGear;
    public float InvGearCount;
}

public record struct BlobCarData
{
    public int SoundConfigIndex;
    public int SoundEngineIndex;
}

public static class CarSharedConfigUtils
{
    /// <summary>Returns -1 if the model has no such sound.</summary>
    public static int GetSoundID(CarSharedConfig config, int carIndex, CarSoundType soundType) =>
        GetSoundID(config, carIndex, (int)soundType);

    public static int GetSoundID(CarSharedConfig config, int carIndex, int soundIndex)
    {
        if (carIndex >= config.CarDatas.Length)
        {
            Log.Error($"CarSharedConfigUtils. Sound CarIndex {carIndex} not exist");
            return -1;
        }
        var table = config.CarDatas[carIndex].SoundConfigIndex;
        if (table >= config.SoundConfigs.Length)
        {
            Log.Error(
                $"CarSharedConfigUtils. Sound CarIndex {carIndex} ConfigIndex {table} config not exist. Config count {config.SoundConfigs.Length}");
            return -1;
        }
        var sounds = config.SoundConfigs[table].Sounds;
        if (soundIndex < sounds.Length)
            return sounds[soundIndex].SoundId;
        Log.Error($"CarSharedConfigUtils. Sound CarIndex {carIndex} has {sounds.Length} sounds. Required {soundIndex} soundIndex");
        return -1;
    }

    public static BlobEngineSoundData GetEngineData(CarSharedDataConfigReference config, int modelIndex)
    {
        var shared = config.Config;
        var engine = modelIndex < shared.CarDatas.Length ? shared.CarDatas[modelIndex].SoundEngineIndex : -1;
        if (engine >= 0 && engine < shared.SoundEngineConfigs.Length)
            return shared.SoundEngineConfigs[engine];
        Log.Error($"CarSharedConfigUtils. CarModel {modelIndex} Engine index {engine} engine config not exist");
        return shared.SoundEngineConfigs[0];
    }
}
