/*
 * Merges a car with roughly parallel neighbours into one box, kept as two corners in that car's
 * local coordinates. The search covers the ground cells around the given cell, which the caller
 * sets to the pedestrian's, and Grow widens the corners in place for each car that joins. A car
 * met later is therefore compared with the row so far, not with the first car alone. The result
 * turns with the first car, whatever the angle of the others.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Treats cars close beside or behind each other as one obstacle, so that pedestrians don't try the gaps between them.</summary>
static class CarRow
{
    /// <summary>
    /// The second pass catches cars that were checked before the box had grown far enough to reach
    /// them.
    /// </summary>
    const int MostPasses = 2;
    /// <summary>
    /// Measured between boxes already padded by the radius: with a radius of 0.3, parallel cars
    /// join up to 1.1 m apart.
    /// </summary>
    const float Gap = 0.5f; // metres
    const float LeastParallel = 0.7f; // cosine

    /// <summary>
    /// Returns the box round a car and its neighbours. A single car keeps its own size; the box of a row is larger on each side,
    /// by <paramref name="agentRadius"/>.
    /// </summary>
    public static CarBox GetOverlappedBoundsNoAlloc(
        MultiMap<int, CarHashEntityComponent> cars,
        in CarHashEntityComponent source,
        HashCell center,
        float agentRadius)
    {
        var own = source.BoundsExtents.To2DSpace() + new Vector2(agentRadius);
        Vector2 min = -own, max = own;
        var found = false;
        for (var pass = 0; pass < MostPasses; pass++)
        {
            var grew = false;
            foreach (var key in GroundCells.Around(center))
                grew |= Grow(cars, key, source, agentRadius, ref min, ref max);
            if (!grew)
                break;
            found = true;
        }
        var ground = source.Middle.Flat();
        if (!found)
            return new CarBox(ground, source.BoundsExtents.To2DSpace(), source.Rotation);
        // A row grows to one side, so its middle moves off the car: x from -1.3 to 4.3 gives
        // middle 1.5 and half width 2.8.
        var middle = (min + max) / 2;
        return new CarBox(ground + Vector3.Transform(middle.To3DSpace(), source.Rotation), (max - min) / 2, source.Rotation);
    }

    static bool Grow(
        MultiMap<int, CarHashEntityComponent> cars,
        int key,
        in CarHashEntityComponent source,
        float agentRadius,
        ref Vector2 min,
        ref Vector2 max)
    {
        var grew = false;
        foreach (ref readonly var other in cars[key])
        {
            if (other.Entity == source.Entity)
                continue;
            var offset = (other.Middle - source.Middle).Flat();
            var size = other.BoundsExtents.To2DSpace() + new Vector2(agentRadius);
            // PERF: this cheap check rejects most cars before any rotation is computed.
            var reach = Vector2.Max(-min, max).Length() + size.Length() + 2 * Gap;
            if (offset.LengthSquared() > reach * reach)
                continue;

            var turn = Quaternion.Conjugate(source.Rotation) * other.Rotation;
            var along = Vector3.Transform(Vector3.UnitZ, turn);
            // The sign is dropped, so a car facing the other way joins too; beyond about 45
            // degrees none does.
            if (MathF.Abs(along.Z) < LeastParallel)
                continue;
            var across = Vector3.Transform(Vector3.UnitX, turn).To2DSpace() * size.X;
            var length = along.To2DSpace() * size.Y;
            var place = Vector3.Transform(offset, Quaternion.Conjugate(source.Rotation)).To2DSpace();
            // Half size of the upright box round the turned car: a size of 1 by 2.5 at 30 degrees
            // gives about 2.12 by 2.67.
            var half = Vector2.Abs(across) + Vector2.Abs(length);
            // A car already inside must not count as growth, or the next pass would run for
            // nothing.
            if (!IsLocalBoxOverlapping(place, half, min, max) || IsWithin(place - half, place + half, min, max))
                continue;
            min = Vector2.Min(min, place - half);
            max = Vector2.Max(max, place + half);
            grew = true;
        }
        return grew;
    }

    static bool IsLocalBoxOverlapping(Vector2 centerLocal, Vector2 halfSizeLocal, Vector2 localMin, Vector2 localMax)
    {
        var least = centerLocal - halfSizeLocal;
        var most = centerLocal + halfSizeLocal;
        return least.X <= localMax.X + Gap && least.Y <= localMax.Y + Gap && most.X >= localMin.X - Gap && most.Y >= localMin.Y - Gap;
    }

    static bool IsWithin(Vector2 least, Vector2 most, Vector2 min, Vector2 max) =>
        least.X >= min.X && least.Y >= min.Y && most.X <= max.X && most.Y <= max.Y;
}
