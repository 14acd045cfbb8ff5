/*
 * Hands the traffic, pedestrian and camera settings to the initializer of the entity systems, and
 * the police factories to the chase controller. Resolve does this in one pass, over references
 * that have to be set before it runs. Other installers read the general settings and the scene
 * service through this one.
 */
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples;

/// <summary>Passes the gameplay settings to the city's systems and to the police.</summary>
public sealed class GameplayCityInstaller : ManualReferenceInstaller
{
    public CitySettingsInitializer citySettingsInitializer = null!;
    public ISceneService sceneService = null!;
    public PoliceSceneNpcFactory policeSceneNpcFactory = null!;
    public PoliceNpcInCarFactory policeNpcInCarFactory = null!;
    public CommonEntitySystemsInitializer commonEntitySystemsInitializer = null!;

    /// <summary>Null in a scene without police chases.</summary>
    public ChaserController? chaserController;
    public TrafficSettings trafficSettings = null!;
    public TrafficCarPoolGlobal trafficPoolGlobal = null!;
    public PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder = null!;
    public CameraController? cameraController;

    /// <summary>
    /// Read from the initializer at each access, so citySettingsInitializer has to be set before
    /// another installer asks for settings.
    /// </summary>
    public GeneralSettingData Settings => citySettingsInitializer.Settings;
    public ISceneService SceneService => sceneService;

    public override void Resolve()
    {
        commonEntitySystemsInitializer.Construct(
            trafficSettings,
            trafficPoolGlobal,
            Settings,
            pedestrianSpawnerConfigHolder,
            cameraController);
        chaserController?.Construct(policeSceneNpcFactory, policeNpcInCarFactory, Settings);
    }
}
