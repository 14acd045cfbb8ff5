/*
 * Links a city's scene settings to the records of its traffic cars and bakes them into components.
 * Reading TrafficSettingsConfig first hands the city's core settings to the car record, whose car
 * type and culling depend on them; the plain field skips that step. The baker builds four settings
 * objects through the static methods of the authoring classes and puts each on an additional
 * entity of its own.
 */
namespace Streethaul.Sim.Traffic;

/// <summary>Connects the config records of traffic to the scene's settings.</summary>
public class TrafficSettings : SyncConfigBase
{
    public CitySettingsInitializerBase? citySettingsInitializer;
    public TrafficCarSpawnerConfig? trafficCarSpawnerConfig;
    public TrafficCarSettingsConfig? trafficCarSettingsConfig;

    public TrafficCarSettingsConfig? TrafficSettingsConfig
    {
        get
        {
            // Without this step, the record would answer from the settings it was last given, or
            // as if KelvoSimulation were true if it never got any, so EntityType and CullPhysics
            // could belong to the wrong simulation.
            SetConfig();
            return trafficCarSettingsConfig;
        }
        set => trafficCarSettingsConfig = value;
    }

    public TrafficCarSpawnerConfig? TrafficSpawnerConfig { get => trafficCarSpawnerConfig; set => trafficCarSpawnerConfig = value; }
    public int PreferableCount => trafficCarSpawnerConfig!.preferableCount;

    /// <summary>The type with which the city's cars are created.</summary>
    public EntityType EntityType => trafficCarSettingsConfig switch
    {
        null => EntityType.HybridEntitySimplePhysics,
        _ when citySettingsInitializer is { KelvoSimulation: false } => EntityType.HybridEntityScenePhysics,
        _ => TrafficSettingsConfig!.EntityType,
    };

    /// <summary>Tells the config record of the cars which simulation the city runs.</summary>
    public void SetConfig()
    {
        // If either link is missing, the record keeps the GeneralSettingData it had.
        if (citySettingsInitializer is not null && trafficCarSettingsConfig is not null)
            trafficCarSettingsConfig.GeneralSettingData = citySettingsInitializer.GetSettings<GeneralSettingDataCore>();
    }

    public void ForceSpawn() => DefaultWorldHolder.Of(Host).Find<TrafficSpawnerSystem>()?.AddCars(isInitialSpawn: true);
    public void ClearCars() => DefaultWorldHolder.Of(Host).Find<TrafficCleanerSystem>()?.Clear();
}

/// <summary>
/// Needs the car record: EntityType has a fallback for null, but the common settings read the
/// record without a check.
/// </summary>
sealed class TrafficSettingsEntityBaker : Baker<TrafficSettings>
{
    protected override void Bake(TrafficSettings authored)
    {
        AddComponent(
            CreateAdditionalEntity(),
            new TrafficSpawnerConfigBlobReference { Reference = TrafficSpawnerSettingsAuthoring.CreateBlobStatic(authored) });
        AddComponent(
            CreateAdditionalEntity(),
            new TrafficCommonSettingsConfigBlobReference { Reference = TrafficCommonSettingsAuthoring.CreateBlobStatic(authored) });
        AddComponent(
            CreateAdditionalEntity(),
            new TrafficSettingsConfigBlobReference { Reference = TrafficSettingsAuthoring.CreateBlobStatic(authored) });
        AddComponent(
            CreateAdditionalEntity(),
            new RotationCurveReference { Curve = TrafficRotationCurveAuthoring.CreateBlobStatic(authored) });
    }
}
