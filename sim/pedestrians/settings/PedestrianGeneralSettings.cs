/*
 * Holds the feature switches for pedestrians and copies them from the city's general settings. At
 * runtime CreateConfigBlob fetches those settings from the initializer, CreateBlobStatic
 * translates them into the record, and CreateConfig wraps it in the reference component.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Switches for the optional features of pedestrians.</summary>
public sealed record PedestrianGeneralSettingsData
{
    public EntityBakingType EntityBakingType { get; init; } = EntityBakingType.Runtime;
    public bool HasPedestrian { get; init; } = true;
    public bool NavigationSupport { get; init; } = true;
    public bool ParkingSupport { get; init; } = true;
    public bool TrafficPublicSupport { get; init; } = true;
    public bool TalkingSupport { get; init; } = true;
    public bool BenchSystemSupport { get; init; } = true;
    public bool TriggerSupport { get; init; } = true;
    public bool InvokeSpawnEvent { get; init; }
    public bool RuntimeCustomNpc { get; init; }
}

public struct PedestrianGeneralSettingsReference
{
    public PedestrianGeneralSettingsData Config;
}

/// <summary>
/// Creates <see cref="PedestrianGeneralSettingsData"/> again from the scene's general settings, if the scene replaces its baked settings
/// when it starts.
/// </summary>
public sealed class PedestrianGeneralSettingsRuntimeAuthoring
    : RuntimeConfigUpdater<PedestrianGeneralSettingsReference, PedestrianGeneralSettingsData>
{
    public CitySettingsInitializerBase settingsInitializer = null!;

    protected override bool Updatable => false;

    /// <summary>
    /// Some names differ between the two sides: ParkingSupport comes from TrafficParkingSupport,
    /// and TriggerSupport from PedestrianTriggerSystemSupport. The record's properties aren't
    /// required, so the compiler won't report a switch that is left out here; it would silently
    /// keep its default.
    /// </summary>
    public static PedestrianGeneralSettingsData CreateBlobStatic(GeneralSettingDataSimulation settings) => new()
    {
        EntityBakingType = settings.PedestrianBakingType,
        HasPedestrian = settings.HasPedestrian,
        NavigationSupport = settings.NavigationSupport,
        ParkingSupport = settings.TrafficParkingSupport,
        TrafficPublicSupport = settings.TrafficPublicSupport,
        TalkingSupport = settings.TalkingSupport,
        BenchSystemSupport = settings.BenchSystemSupport,
        TriggerSupport = settings.PedestrianTriggerSystemSupport,
        InvokeSpawnEvent = settings.InvokeSpawnEvent,
        RuntimeCustomNpc = settings.RuntimeCustomNpc,
    };

    public override PedestrianGeneralSettingsReference CreateConfig(PedestrianGeneralSettingsData blobRef) => new() { Config = blobRef };

    /// <summary>
    /// The initializer must be assigned and must have general settings, because CreateBlobStatic
    /// reads them without a null check.
    /// </summary>
    protected override PedestrianGeneralSettingsData CreateConfigBlob() =>
        CreateBlobStatic(settingsInitializer.GetSettings<GeneralSettingDataSimulation>()!);

    /// <summary>
    /// Adds nothing while baking, so this component matters only once the scene runs.
    /// </summary>
    protected internal override void Bake(EntityManager entities) { }
}
