namespace Streethaul.Sim;

/// <summary>Gives what traffic, people and props share its settings.</summary>
public sealed class CitySimulationInstaller : ManualReferenceInstaller
{
    public CitySimulationInitializer citySimulationInitializer = null!;
    public CitySettingsInitializerBase citySettingsSimulationInitializer = null!;

    public override void Resolve() =>
        citySimulationInitializer.Construct(citySettingsSimulationInitializer.GetSettings<GeneralSettingDataSimulation>()!);
}
