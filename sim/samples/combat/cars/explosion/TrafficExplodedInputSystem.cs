using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Keeps the brakes of wrecks on, so that they don't drive on with their drivers' last input.</summary>
[CreatedOnRequest]
[RunsIn<TrafficInputGroup>(OrderLast = true)]
public sealed class TrafficExplodedInputSystem : EntitySystem, IChunkJob
{
    Query wrecks = null!;

    protected override void OnCreate()
    {
        wrecks = Entities.Query().All<TrafficTag, VehicleInputReader>().None<AliveTag>();
        RunsOnlyWith(wrecks);
    }

    protected override void OnUpdate() => wrecks.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var inputs = chunk.Write<VehicleInputReader>();
        foreach (var i in chunk)
            inputs[i] = VehicleInputReader.GetBrake();
    }
}
