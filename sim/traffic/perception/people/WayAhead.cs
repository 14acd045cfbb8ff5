using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Traffic;

/// <summary>The rectangle on the ground that has to be free of people for a car to drive on. It begins beside the car, and grows with its speed.</summary>
readonly struct WayAhead
{
    /// <summary>Metres. Whatever has been flung farther out of the world is in nobody's way.</summary>
    const float EndOfWorld = 1e7f;

    readonly TrafficNpcObstacleConfig config;
    readonly Vector3 origin, forward, right;

    /// <summary>Metres ahead of the origin.</summary>
    readonly float start, end;
    readonly float halfWidth;

    /// <param name="extents">Half the car's size.</param>
    /// <param name="speed">Metres a second, negative when the car backs up.</param>
    /// <param name="offset">Metres ahead of the car's pivot at which it starts to look.</param>
    public WayAhead(in LocalTransform car, Vector3 extents, float speed, float offset, TrafficNpcObstacleConfig config)
    {
        this.config = config;
        forward = car.Forward;
        right = car.Right;
        origin = car.Position + forward * offset;
        halfWidth = config.SideOffsetX + extents.X;
        start = config.RateOffsetZ * extents.Z;
        end = MathF.Min(start + Length(speed), MathF.Sqrt(config.CheckDistanceSQ));
    }

    public bool HasAny(MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people)
    {
        if (!(origin.LengthSquared() < EndOfWorld * EndOfWorld)) return false;
        var middle = origin + forward * ((start + end) / 2);
        var reach = Vector3.Abs(forward) * ((end - start) / 2) + Vector3.Abs(right) * halfWidth;
        var first = HashMapHelper.GetHashPosition(middle - reach);
        var last = HashMapHelper.GetHashPosition(middle + reach);
        for (int x = first.X; x <= last.X; x++)
            for (int z = first.Z; z <= last.Z; z++)
                foreach (ref readonly var person in people[HashMapHelper.GetHashMapPositionWithCell(new HashCell(x, 0, z))])
                    if (person.IsObstacle && Contains(person.Position)) return true;
        return false;
    }

    float Length(float speed)
    {
        var (from, doubled) = (config.MinMaxSpeedArea.X, config.MinMaxSpeedArea.Y);
        return config.DynamicSpeedArea && speed > from ? config.SquareLength * (1 + (speed - from) / (doubled - from)) : config.SquareLength;
    }

    bool Contains(Vector3 place)
    {
        var way = place - origin;
        float ahead = Vector3.Dot(forward, way);
        return way.Flat().LengthSquared() <= config.CheckDistanceSQ
            && MathF.Abs(way.Y) <= config.MaxYDiff
            && ahead >= start && ahead <= end
            && MathF.Abs(Vector3.Dot(right, way)) <= halfWidth;
    }
}
