using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Switches the lamps of hulls when those of their entities have changed.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
public sealed class TrafficHybridSceneUpdateLightSystem : HullUpdateSystem<VehicleLightComponent, VehicleLightUpdateTag>
{
    protected override void Tell(CarEntityAdapter hull, in VehicleLightComponent lights) => hull.CarLight?.UpdateState(lights);
}
