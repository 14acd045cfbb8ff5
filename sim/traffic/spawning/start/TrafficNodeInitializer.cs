using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Tells the start-up code when cars can be spawned at the nodes round the player.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class TrafficNodeInitializer : SimpleSystemBase
{
    const int MIN_INIT_COUNT = 2;

    Query trafficNodeGroup = null!;

    public bool IsInitialized { get; private set; }

    protected override void OnCreate()
    {
        trafficNodeGroup = Entities.Query().Present<TrafficNodeComponent>().All<TrafficNodeAvailableTag>()
            .None<CulledEventTag>().Any<InViewOfCameraTag, InPermittedRangeTag>();
        RunsOnlyWith(trafficNodeGroup);
        Enabled = false;
    }

    public void Launch() => Enabled = true;

    protected override void OnUpdate()
    {
        if (trafficNodeGroup.Count < MIN_INIT_COUNT)
            return;
        IsInitialized = true;
        Enabled = false;
    }
}
