using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>A pedestrian's way round a rectangle, over one or two of its corners.</summary>
readonly struct Detour
{
    const float SamePointDirection = -0.4f; // cosine of the largest angle between directions that don't oppose each other

    /// <summary>The second corner, at height 0. Set even if the pedestrian needn't walk to it.</summary>
    public readonly Vector3 End;
    public readonly Vector3 First, Second;
    public readonly bool TakesFirst, TakesSecond;

    /// <param name="target">
    /// The present target, which may have been moved from under a car. The corners are chosen by the old one, <see cref="Walker.Target"/>.
    /// </param>
    public Detour(in ObstacleLayout rectangle, in Walker walker, Vector3 target, float achieveDistanceSq)
    {
        var nearest = NearestCorner(rectangle, walker.Position.Flat(), achieveDistanceSq);
        var corner = LocalAvoidanceObstacleSystem.GetPointByIndex(rectangle, nearest);
        var previous = LocalAvoidanceObstacleSystem.GetPointByIndex(rectangle, (nearest + 3) % 4);
        var next = LocalAvoidanceObstacleSystem.GetPointByIndex(rectangle, (nearest + 1) % 4);
        var oldTarget = walker.Target.Flat();
        End = Vector3.DistanceSquared(next, oldTarget) > Vector3.DistanceSquared(previous, oldTarget) ? previous : next;

        var height = new Vector3(0, walker.Position.Y, 0);
        First = corner + height;
        Second = End + height;
        var side = (End - corner).Normalized();
        TakesSecond = Vector3.Dot(side, (target - walker.Position).Normalized()) > SamePointDirection;
        // A pedestrian who is already past the first corner doesn't go back to it.
        TakesFirst = !TakesSecond || Vector3.Dot(side, (corner - walker.Position).Normalized()) > SamePointDirection;
    }

    /// <summary>Ignores corners that the pedestrian has already reached.</summary>
    static int NearestCorner(in ObstacleLayout rectangle, Vector3 position, float achieveDistanceSq)
    {
        var nearest = 0;
        var nearestSq = float.MaxValue;
        for (var i = 0; i < 4; i++)
        {
            var distanceSq = Vector3.DistanceSquared(position, LocalAvoidanceObstacleSystem.GetPointByIndex(rectangle, i));
            if (distanceSq <= achieveDistanceSq || distanceSq >= nearestSq)
                continue;
            nearest = i;
            nearestSq = distanceSq;
        }
        return nearest;
    }
}
