/*
 * Fetches the general settings from one scene component and hands them to another when
 * ManualSceneContext runs the installers.
 */
namespace Streethaul.Sim;

/// <summary>Passes the settings to the <see cref="CitySimulationInitializer"/>.</summary>
public sealed class CitySimulationInstaller : ManualReferenceInstaller
{
    public CitySimulationInitializer citySimulationInitializer = null!;
    public CitySettingsInitializerBase citySettingsSimulationInitializer = null!;

    /// <summary>
    /// The settings must exist, as the ! checks nothing at run time.
    /// </summary>
    public override void Resolve() =>
        citySimulationInitializer.Construct(citySettingsSimulationInitializer.GetSettings<GeneralSettingDataSimulation>()!);
}
