using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

static class RoomBehind
{
    /// <summary>Whether the car has room to back up by its own width, and to where. A trailer's rear end counts as the car's.</summary>
    internal static bool CheckBackwardAvailability(
        CarHashMap carHashMap,
        FreeGround ground,
        int pathIndex,
        in CarHashData carHashData,
        out Vector3 destination)
    {
        destination = Vector3.Zero;
        var others = carHashMap[pathIndex];
        var rear = carHashData.BackwardPoint;
        var toEnd = carHashData.DistanceToEnd;
        if (carHashData.HasState(State.HasTrailer))
            foreach (ref readonly var part in others)
                if (part.MainEntity == carHashData.MainEntity && part.DistanceToEnd >= toEnd)
                {
                    rear = part.BackwardPoint;
                    toEnd = part.DistanceToEnd;
                }

        ref readonly var bounds = ref carHashData.Bounds;
        if (HasCar(others, carHashData, rear, toEnd)
            || FindBehind(ground, carHashData.Entity, rear, carHashData.Rotation, bounds, metres: bounds.Size.X) != Entity.Null)
            return false;
        destination = carHashData.BackwardPoint - BackUpOffset(carHashData);
        return true;
    }

    /// <summary>
    /// Whether this car would back into another one's front. Cars with fewer metres to their path's end than <paramref name="leastToEnd"/>
    /// don't count.
    /// </summary>
    internal static bool HasCar(ReadOnlySpan<CarHashData> others, in CarHashData car, Vector3 rear, float leastToEnd = 0)
    {
        var back = rear - BackUpOffset(car);
        foreach (ref readonly var other in others)
            if (other.MainEntity != car.MainEntity
                && other.DistanceToEnd >= leastToEnd
                && Vector3.Dot(back - other.ForwardPoint, rear - other.ForwardPoint) < 0)
                return true;
        return false;
    }

    /// <summary>Finds a vehicle that the car would touch if it backed up a little farther and only then braked.</summary>
    internal static Entity FindBehind(
        FreeGround ground,
        Entity car,
        in LocalTransform transform,
        in BoundsComponent bounds,
        float speed,
        float frameTime)
    {
        const float gap = 0.3f; // metres
        var rear = bounds.BackwardPoint(transform.Position, transform.Forward) + transform.Forward * bounds.Center.Z;
        speed += Reaction.SpeedGain(frameTime);
        var metres = Reaction.StoppingDistance(gap, speed, frameTime);
        return FindBehind(ground, car, rear, transform.Rotation, bounds, metres);
    }

    /// <summary>Finds a vehicle on the ground behind the car, on whatever path it is.</summary>
    static Entity FindBehind(FreeGround ground, Entity car, Vector3 rear, Quaternion rotation, in BoundsComponent bounds, float metres)
    {
        var middle = rear - Vector3.Transform(Vector3.UnitZ, rotation) * (metres / 2);
        return ground.FindVehicleOn(car, middle, rotation, bounds.Extents with { Z = metres / 2 });
    }

    static Vector3 BackUpOffset(in CarHashData car) => car.Forward * car.Bounds.Size.X;
}
