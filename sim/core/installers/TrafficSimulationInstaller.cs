using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

public sealed class TrafficSimulationInstaller : ManualReferenceInstaller
{
    public CityCoreInstaller coreInstaller = null!;
    public TrafficSettings trafficSettings = null!;

    /// <summary>Null in a city whose cars have no scene objects.</summary>
    public TrafficCarPoolGlobal? trafficCarPoolGlobal;
    public TrafficInitializer trafficInitializer = null!;

    public override void Resolve() => trafficInitializer.Construct(coreInstaller.Settings, trafficSettings, trafficCarPoolGlobal);
}
