/*
 * Copies general settings into the records that systems read. The CreateConfigStatic methods hold
 * the mapping, and both the bakers and CreateConfigBlob go through them, so a new setting has to
 * be mapped only once. CreateConfig just wraps a finished record in its component.
 */
namespace Streethaul.Sim;

// These components recreate the settings singletons from the scene's general settings when configs are
// replaced at the start. They bake nothing: the general settings have their own baker.

public sealed class GeneralCoreSettingsRuntimeAuthoring : RuntimeConfigUpdater<GeneralCoreSettingsDataReference, GeneralCoreSettingsData>
{
    public CitySettingsInitializerBase? settingsInitializer;

    protected override bool Updatable => false;

    /// <summary>
    /// Reads the properties' effective values, not the stored ones. With HybridScene, a CullPhysics
    /// that was set to true arrives as false, and SimulationType arrives as None unless a subclass
    /// overrides CanLackPhysics.
    /// </summary>
    public static GeneralCoreSettingsDataReference CreateConfigStatic(GeneralSettingDataCore settings) => new()
    {
        Config = new GeneralCoreSettingsData
        {
            WorldSimulationType = settings.WorldSimulationType,
            SimulationType = settings.SimulationType,
            CullPhysics = settings.CullPhysics,
            CullStaticPhysics = settings.CullStaticPhysics,
        },
    };

    public override GeneralCoreSettingsDataReference CreateConfig(GeneralCoreSettingsData blobRef) => new() { Config = blobRef };

    /// <summary>
    /// Without an initializer, the defaults apply: Kelvo with EntityPhysics and both kinds of
    /// culling on.
    /// </summary>
    protected override GeneralCoreSettingsData CreateConfigBlob() =>
        CreateConfigStatic(settingsInitializer?.GetSettings<GeneralSettingDataCore>() ?? new()).Config;

    protected internal override void Bake(EntityManager entities) { }
}

public sealed class GeneralSettingsCommonRuntimeAuthoring : RuntimeConfigUpdater<CommonGeneralSettingsReference, CommonGeneralSettingsData>
{
    public CitySettingsInitializerBase? settingsInitializer;

    protected override bool Updatable => false;

    public static CommonGeneralSettingsReference CreateConfigStatic(GeneralSettingDataSimulation settings) => new()
    {
        Config = new CommonGeneralSettingsData
        {
            BulletSupport = settings.BulletSupport,
            PropsPhysics = settings.PropsPhysics,
            HealthSupport = settings.HealthSystemSupport,
            PropsDamageSupport = settings.PropsDamageSystemSupport,
        },
    };

    public override CommonGeneralSettingsReference CreateConfig(CommonGeneralSettingsData blobRef) => new() { Config = blobRef };

    /// <summary>
    /// GetSettings also gives null when the scene holds plain core settings. The defaults then turn
    /// on props physics, props damage and health, and leave bullets off.
    /// </summary>
    protected override CommonGeneralSettingsData CreateConfigBlob() =>
        CreateConfigStatic(settingsInitializer?.GetSettings<GeneralSettingDataSimulation>() ?? new()).Config;

    protected internal override void Bake(EntityManager entities) { }
}
