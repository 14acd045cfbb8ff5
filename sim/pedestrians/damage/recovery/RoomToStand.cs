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

    /// <summary>Returns the direction of the shortest way out from under a car, or zero if none covers the place.</summary>
    public static Vector3 WayOut(in CarHashMapSystem.Singleton cars, Vector3 place)
    {
        foreach (var key in GroundCells.Around(place))
            foreach (ref readonly var car in cars.CarHashMap![key])
            {
                var local = Vector3.Transform(place - car.Middle, Quaternion.Inverse(car.Rotation));
                var toSide = car.BoundsExtents.X - Math.Abs(local.X);
                var toEnd = car.BoundsExtents.Z - Math.Abs(local.Z);
                if (toSide < 0 || toEnd < 0)
                    continue;
                var way = toSide < toEnd ? Vector3.UnitX * MathF.CopySign(1, local.X) : Vector3.UnitZ * MathF.CopySign(1, local.Z);
                return Vector3.Transform(way, car.Rotation).Flat();
            }
        return Vector3.Zero;
    }
}
