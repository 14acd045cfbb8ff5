using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim;

/// <summary>Holds the services and settings that all parts of the city share.</summary>
public sealed class CityCoreInstaller : ManualReferenceInstaller
{
    public EntityWorldService? entityWorldService;

    /// <summary>Null in a scene whose objects don't refer to entities.</summary>
    public EntityBindingService? entityBindingService;
    public CitySettingsInitializerBase citySettingsInitializer = null!;
    public NetworkStatusProvider networkStatusProvider = new();
    public CoreSimulationSystemsInitializer coreSimulationInitializer = null!;

    public INetworkStatus NetworkStatus => networkStatusProvider.GetStatus();
    public IEntityWorldService? EntityWorldService => entityWorldService;
    public GeneralSettingDataSimulation Settings => citySettingsInitializer.GetSettings<GeneralSettingDataSimulation>()!;

    public override void Resolve() => coreSimulationInitializer.Construct(entityBindingService);

    protected override void Removed() => networkStatusProvider.Dispose();
}
