using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Tells the start-up code when cars can be spawned at the nodes round the player.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class TrafficNodeInitializer : NearNodesSystem
{
    Query trafficNodeGroup = null!;

    protected override void OnCreate()
    {
        trafficNodeGroup = FindNearNodes().Present<TrafficNodeComponent>().All<TrafficNodeAvailableTag>();
        WaitFor(trafficNodeGroup);
    }

    protected override void OnUpdate() => Check(trafficNodeGroup);
}
