using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Switches the lamps of hulls when those of their entities have changed.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
public sealed class TrafficHybridSceneUpdateLightSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<CarEntityAdapterRef, VehicleLightComponent, VehicleLightUpdateTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var hulls = chunk.Read<CarEntityAdapterRef>();
            var lights = chunk.Read<VehicleLightComponent>();
            var updates = chunk.Enabled<VehicleLightUpdateTag>();
            foreach (int i in chunk)
            {
                updates[i] = false;
                hulls[i].GetValue()?.CarLight?.UpdateState(lights[i]);
            }
        }
    }
}
