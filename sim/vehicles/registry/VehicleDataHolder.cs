/*
 * Holds the scene's car models and bakes their sound settings into one CarSharedConfig on an
 * entity of its own. The baker hands the collection to CarSharedConfigBuilder, which fills a list
 * of sound tables and a list of engines, and gives each model a pair of indexes into them. Build
 * must run in its order: shared tables, then the models' own tables, then the indexes that models
 * borrow from others.
 */
namespace Streethaul.Sim.Vehicles;

/// <summary>Holds the scene's car models.</summary>
public sealed class VehicleDataHolder : SyncConfigBase
{
    public VehicleDataCollection? vehicleDataCollection;

    public VehicleDataCollection? VehicleDataCollection => vehicleDataCollection;

    public void SetConfig(VehicleDataCollection collection) => vehicleDataCollection = collection;
}

sealed class VehicleDataHolderBaker : Baker<VehicleDataHolder>
{
    protected override void Bake(VehicleDataHolder authored)
    {
        if (authored.vehicleDataCollection is { } models)
            AddComponent(
                CreateAdditionalEntity(),
                new CarSharedDataConfigReference { Config = new CarSharedConfigBuilder(models).Build() });
    }
}

/// <summary>Builds the sound tables of all models. Models without settings of their own share the first tables.</summary>
sealed class CarSharedConfigBuilder(VehicleDataCollection models)
{
    readonly List<CarSoundConfig> sounds = [];
    readonly List<BlobEngineSoundData> engines = [];

    public CarSharedConfig Build()
    {
        // The shared tables must come first. A model without its own keeps the default index 0,
        // which therefore has to mean the shared one.
        sounds.Add(SharedSounds());
        engines.Add(Engine(models));
        // ToArray runs Own once for each model, in list order. This fills both lists before they
        // are copied into the result and keeps car indexes equal to model numbers.
        var cars = models.VehicleDataList.Select(Own).ToArray();
        // Copies indexes in list order, so chains work backwards only. If 1 borrows from 0 and 2
        // from 1, both end with the indexes of 0. If 0 borrows from 1 and 1 from 2, model 0 is
        // skipped and keeps the shared tables. An unknown source id has the same effect.
        for (var i = 0; i < cars.Length; i++)
            if (IsBorrower(i)
                && models.GetCarModelIndexByID(models.VehicleDataList[i].SourceVehicleID) is >= 0 and var source
                && !StillBorrows(source, i))
                cars[i] = cars[source];
        return new CarSharedConfig { SoundConfigs = [.. sounds], SoundEngineConfigs = [.. engines], CarDatas = cars };
    }

    bool IsBorrower(int model) => models.VehicleDataList[model].GetSettingsFlag() == VehicleDataCollection.SettingsType.Overwrite;

    /// <summary>
    /// Whether the model has yet to copy its settings from another one when it is the borrower's turn. Earlier models in the list have
    /// already done so.
    /// </summary>
    bool StillBorrows(int model, int borrower) => IsBorrower(model) && model >= borrower;

    BlobCarData Own(VehicleData model)
    {
        var own = new BlobCarData();
        if (model.GetSettingsFlag().HasFlag(VehicleDataCollection.SettingsType.CustomSound))
        {
            // The index is taken before the table is added, so it points at the new table.
            own.SoundConfigIndex = sounds.Count;
            sounds.Add(new CarSoundConfig
            {
                Sounds = [.. Slots.Select(slot =>
                    new BlobSoundData { SoundId = Find(model.CarSoundData, slot) ?? Find(models.SharedCarSoundData, slot) ?? -1 })]
            });
        }
        if (model.GetSettingsFlag().HasFlag(VehicleDataCollection.SettingsType.CustomEngine))
        {
            own.SoundEngineIndex = engines.Count;
            engines.Add(Engine(model));
        }
        return own;
    }

    /// <summary>
    /// Slot numbers double as array indexes in the sound tables. The shared dictionary's size sets
    /// the length of each table: six entries give slots 0 to 5.
    /// </summary>
    IEnumerable<CarSoundType> Slots => Enumerable.Range(0, models.SharedCarSoundData.Count).Select(static slot => (CarSoundType)slot);

    /// <summary>
    /// Null if the slot is absent or has no sound, which lets callers fall back with ??.
    /// </summary>
    static int? Find(CarSoundDictionary sounds, CarSoundType slot) => sounds.GetValueOrDefault(slot)?.Id;

    CarSoundConfig SharedSounds()
    {
        var ids = new List<BlobSoundData>();
        foreach (var slot in Slots)
        {
            if (Find(models.SharedCarSoundData, slot) is null)
                Log.Info($"VehicleDataHolderBaker. {slot} sound is missing");
            ids.Add(new BlobSoundData { SoundId = Find(models.SharedCarSoundData, slot) ?? -1 });
        }
        return new CarSoundConfig { Sounds = [.. ids] };
    }

    /// <summary>
    /// Whether gears are used is decided by the collection, even for a model's own engine. At least
    /// one gear is assumed, so the divisions can't be by zero. With 5 gears up to 120 km/h, the top
    /// speed is about 33.3 m/s, SpeedPerGear about 6.67 and InvGearCount 0.2.
    /// </summary>
    BlobEngineSoundData Engine(EngineSoundSettings settings)
    {
        var gears = models.UseGears;
        var gearCount = gears ? Math.Max(settings.GearCount, 1) : 1;
        var maxLoadSpeed = SpeedComponent.ToMeterPerSecond(gears ? settings.GearsMaxLoadSpeed : settings.MaxLoadSpeed);
        return new BlobEngineSoundData
        {
            MinPitch = gears ? settings.GearsMinPitch : settings.MinPitch,
            MaxPitch = gears ? settings.GearsMaxPitch : settings.MaxPitch,
            MaxLoadSpeed = maxLoadSpeed,
            MaxVolumeSpeed = SpeedComponent.ToMeterPerSecond(settings.MaxVolumeSpeed),
            MinVolume = settings.MinVolume,
            GearCount = gearCount,
            SpeedPerGear = Math.Max(maxLoadSpeed / gearCount, 0.001f),
            InvGearCount = 1f / gearCount,
        };
    }
}
