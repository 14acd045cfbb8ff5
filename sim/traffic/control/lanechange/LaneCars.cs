/*
 * Counts the cars in front of a car on one lane and finds the nearest, from those CarHashMap lists
 * under that path. Ahead and CountAhead share IsAhead, so ChangeLaneJob can compare their counts.
 */
namespace Streethaul.Sim.Traffic;

/// <summary>The cars ahead of a car on some lane.</summary>
readonly record struct LaneCars(int Count, CarHashData Nearest, float DistanceToNearest)
{
    internal static LaneCars Ahead(CarHashMap cars, int path, Entity car, in LocalTransform transform)
    {
        var count = 0;
        CarHashData nearest = default;
        var nearestSquared = float.MaxValue;
        foreach (ref readonly var other in cars[path])
        {
            if (!IsAhead(other, car, transform))
                continue;
            count++;
            var distanceSquared = Vector3.DistanceSquared(other.Position, transform.Position);
            if (distanceSquared >= nearestSquared)
                continue;
            nearestSquared = distanceSquared;
            nearest = other;
        }
        // With no car ahead, Nearest stays default and the distance is the root of float.MaxValue,
        // about 1.8e19.
        return new LaneCars(count, nearest, MathF.Sqrt(nearestSquared));
    }

    internal static int CountAhead(CarHashMap cars, int path, Entity car, in LocalTransform transform)
    {
        var count = 0;
        foreach (ref readonly var other in cars[path])
            if (IsAhead(other, car, transform))
                count++;
        return count;
    }

    static bool IsAhead(in CarHashData other, Entity car, in LocalTransform transform)
    {
        var offset = other.Position - transform.Position;
        // Height is left out: facing (0, 0, 1), an offset of (3, 5, 2) gives 2 and is ahead, while
        // a car exactly alongside gives 0 and isn't.
        return other.Entity != car && transform.Forward.X * offset.X + transform.Forward.Z * offset.Z > 0;
    }
}
