using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Passes changed lamps on to the car's hull.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
public sealed class TrafficHybridSceneUpdateLightSystem : HullUpdateSystem<VehicleLightComponent, VehicleLightUpdateTag>
{
    protected override void Apply(CarEntityAdapter hull, in VehicleLightComponent lights) => hull.CarLight?.UpdateState(lights);
}
