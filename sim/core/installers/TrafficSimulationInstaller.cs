using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>For scenes with traffic or people.</summary>
public sealed class TrafficSimulationInstaller : ManualReferenceInstaller
{
    public CityCoreInstaller coreInstaller = null!;
    public TrafficSettings trafficSettings = null!;

    /// <summary>Null in a city whose cars have no scene objects.</summary>
    public TrafficCarPoolGlobal? trafficCarPoolGlobal;
    public TrafficInitializer trafficInitializer = null!;

    // Null in a city without people.
    public PedestrianGlobalInitializer? pedestrianGlobalInitializer;
    public PedestrianSpawnerConfigHolder? pedestrianSpawnerConfigHolder;
    public PedestrianCrowdSkinFactory? pedestrianCrowdSkinFactory;

    public override void Resolve()
    {
        trafficInitializer.Construct(coreInstaller.Settings, trafficSettings, trafficCarPoolGlobal);
        pedestrianGlobalInitializer?.Construct(coreInstaller.Settings, pedestrianSpawnerConfigHolder!, pedestrianCrowdSkinFactory);
    }
}
