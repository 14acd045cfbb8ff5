using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

static class RoomToStand
{
    const float FarthestCarSq = 25; // square metres
    const float CreepingSpeed = 0.1f; // metres a second

    /// <summary>
    /// Returns false if a car covers the place, or a moving car is nearer to it than the margin. Distances are in metres.
    /// </summary>
    /// <param name="besideParked">Margin for cars that stand still.</param>
    public static bool IsAvailable(in CarHashMapSystem.Singleton cars, Vector3 place, float margin, float besideParked = 0)
    {
        foreach (var key in GroundCells.Around(place))
            foreach (ref readonly var car in cars.CarHashMap![key])
            {
                if (Vector3.DistanceSquared(place, car.Middle) > FarthestCarSq)
                    continue;
                var local = Vector3.Abs(Vector3.Transform(place - car.Middle, Quaternion.Inverse(car.Rotation)));
                var room = car.Velocity.LengthSquared() > CreepingSpeed * CreepingSpeed ? margin : besideParked;
                if (local.X <= car.BoundsExtents.X + room && local.Z <= car.BoundsExtents.Z + room)
                    return false;
            }
        return true;
    }
}
