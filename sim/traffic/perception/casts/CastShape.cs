using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>The cars that cast a thin box to find obstacles, the size of this box, and where it starts.</summary>
static class CastShape
{
    /// <summary>Half the thickness of the box, in metres.</summary>
    const float HalfDepth = 0.01f;

    /// <summary>The cars that have requested a cast.</summary>
    internal static Query CarsThatCast(EntityManager entities) => entities.Query()
        .All<TrafficTag, HasDriverTag, TrafficRaycastTag, TrafficRaycastObstacleComponent>()
        .All<TrafficPathComponent, TrafficDestinationComponent, TrafficSettingsComponent, SpeedComponent>()
        .All<BoundsComponent, LocalTransform>();

    internal static Vector3 Size(RaycastConfig config) => new Vector3(config.SideOffset, config.BoxCastHeight, HalfDepth) * 2;

    /// <summary>The car's position, raised to the height of its casts.</summary>
    internal static Vector3 Origin(in LocalTransform car, RaycastConfig config) =>
        car.Position + Vector3.UnitY * config.RayYaxisOffset;

    /// <summary>Metres from the car's position to the start of a cast ahead of it.</summary>
    internal static float Offset(in BoundsComponent car, RaycastConfig config) => car.Center.Z + car.Extents.Z + config.CastOffset;
}
