using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// The vehicles that the traffic doesn't drive, such as the player's truck, as pedestrians at a road see them. They may leave their lane,
/// so what counts is where they drive, not on which path.
/// </summary>
/// <param name="crosswalks">Null in cities in which pedestrians don't look out for cars.</param>
readonly struct PlayersVehicles(Query vehicles, CrosswalkConfig? crosswalks)
{
    /// <summary>Pedestrians wait for them from this many times as far away as for cars, because a truck takes far longer to stop.</summary>
    const float Farther = 1.5f;
    const float PersonWidth = 0.5f; // metres

    public static Query Find(EntityManager entities) => entities.Query()
        .All<CarTag, TrafficObstacleTag, VelocityComponent>().All<BoundsComponent, LocalTransform>().None<TrafficTag>();

    /// <summary>Whether one of them will soon drive across the line between two places.</summary>
    public bool WillCross(Vector3 from, Vector3 to)
    {
        if (crosswalks is null)
            return false;
        foreach (var chunk in vehicles)
        {
            var velocities = chunk.Read<VelocityComponent>();
            var bounds = chunk.Read<BoundsComponent>();
            var transforms = chunk.Read<LocalTransform>();
            foreach (var i in chunk)
            {
                var velocity = velocities[i].Value.Flat();
                if (velocity.Length() < crosswalks.MinSpeed || !CarsInTheWay.IsOnSameGround(transforms[i].Position, from))
                    continue;
                var way = velocity * (crosswalks.BrakingRate * Farther);
                var size = bounds[i].Extents.To2DSpace() + new Vector2(0, way.Length() / 2);
                if (new CarBox((transforms[i].Position + way / 2).Flat(), size, Rotations.Look(way))
                    .IsSegmentIntersectingExpandedOBB(from, to, PersonWidth))
                    return true;
            }
        }
        return false;
    }
}
