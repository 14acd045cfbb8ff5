namespace Streethaul.Sim;

/// <summary>Knows what all parts of the city share.</summary>
public sealed class CityCoreInstaller : ManualReferenceInstaller
{
    public EntityWorldService? entityWorldService;
    public CitySettingsInitializerBase citySettingsInitializer = null!;
    public NetworkStatusProvider networkStatusProvider = new();

    public INetworkStatus NetworkStatus => networkStatusProvider.GetStatus();
    public IEntityWorldService? EntityWorldService => entityWorldService;
    public GeneralSettingDataSimulation Settings => citySettingsInitializer.GetSettings<GeneralSettingDataSimulation>()!;

    public override void Resolve() { }

    protected override void Removed() => networkStatusProvider.Dispose();
}
