using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// The rectangle on the ground that has to be free of people for a car to drive on. It begins beside the car, and grows with its speed.
/// </summary>
readonly struct WayAhead
{
    /// <summary>Metres. Whatever has been flung farther out of the world is in nobody's way.</summary>
    const float EndOfWorld = 1e7f;

    /// <summary>Metres a second from which a car looks as far to its sides as it ever does.</summary>
    const float DrivingSpeed = 3;

    /// <summary>Cosine between where somebody walks and the shortest way onto the car's line, above which he comes nearer.</summary>
    const float ComingNearer = 0.5f;

    /// <summary>How any car brakes, in metres a second a second, and how many seconds pass until it does.</summary>
    const float BrakingRate = 12, ReactionTime = 0.1f;

    /// <summary>Cosine between where a car looks and where its path ends, above which it doesn't turn.</summary>
    const float StraightOn = 0.97f;

    readonly TrafficNpcObstacleConfig config;
    readonly Vector3 origin, forward, right;

    /// <summary>Metres ahead of the origin.</summary>
    readonly float start, end;
    readonly float halfWidth;

    /// <summary>Farther from the car's line than this, only people count who come nearer.</summary>
    readonly float halfWidthOfAll;

    /// <summary>The ground that the car's body covers until it stands. None for a car that is slow enough to touch people.</summary>
    readonly float bodyStart, bodyEnd, bodyHalfWidth;

    /// <param name="extents">Half the car's size.</param>
    /// <param name="speed">Metres a second, negative when the car backs up.</param>
    /// <param name="offset">Metres ahead of the car's pivot at which it starts to look.</param>
    public WayAhead(in LocalTransform car, Vector3 extents, float speed, float offset, TrafficNpcObstacleConfig config)
    {
        this.config = config;
        forward = car.Forward;
        right = car.Right;
        origin = car.Position + forward * offset;
        halfWidthOfAll = extents.X + config.SideOffsetX * config.StandingSideRate;
        halfWidth = float.Lerp(halfWidthOfAll, extents.X + config.SideOffsetX, MathF.Min(MathF.Abs(speed) / DrivingSpeed, 1));
        start = config.RateOffsetZ * extents.Z;
        float sight = MathF.Sqrt(config.CheckDistanceSQ);
        end = MathF.Min(start + Length(speed), sight);
        if (config.TouchDistance <= 0 || MathF.Abs(speed) <= config.TouchSpeed)
            return;
        float untilItStands = MathF.Abs(speed) * ReactionTime + speed * speed / (2 * BrakingRate) + config.TouchDistance;
        float way = MathF.CopySign(MathF.Min(untilItStands, sight), speed);
        bodyStart = MathF.Min(way, 0) - extents.Z - offset;
        bodyEnd = MathF.Max(way, 0) + extents.Z - offset;
        bodyHalfWidth = extents.X + config.TouchDistance;
    }

    bool IsInWorld => origin.LengthSquared() < EndOfWorld * EndOfWorld;

    public bool HasAny(MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people)
    {
        if (!IsInWorld)
            return false;
        float from = MathF.Min(start, bodyStart);
        float to = MathF.Max(end, bodyEnd);
        var middle = origin + forward * ((from + to) / 2);
        var reach = Vector3.Abs(forward) * ((to - from) / 2) + Vector3.Abs(right) * MathF.Max(halfWidth, bodyHalfWidth);
        var first = HashMapHelper.GetHashPosition(middle - reach);
        var last = HashMapHelper.GetHashPosition(middle + reach);
        for (int x = first.X; x <= last.X; x++)
            for (int z = first.Z; z <= last.Z; z++)
                foreach (ref readonly var person in people[HashMapHelper.GetHashMapPositionWithCell(new HashCell(x, 0, z))])
                    if (IsInWay(person))
                        return true;
        return false;
    }

    /// <summary>
    /// Cars leave room for somebody who gets up. But they drive on past those who can't: else he would wait for them, and they for him.
    /// </summary>
    bool IsInWay(in NpcHashMapSystem.NpcHashEntityComponent person) => person.Fall switch
    {
        NpcHashMapSystem.FallStage.GetsUp when config.TouchDistance > 0 => Contains(person),
        NpcHashMapSystem.FallStage.IsHeldDown => false,
        _ => person.IsObstacle && Contains(person) || IsInWayOfBody(person.Position),
    };

    /// <summary>The same along the rest of the car's path, if that leads elsewhere than straight ahead.</summary>
    public bool TurnsTowardsAny(
        MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people,
        ReadOnlySpan<RouteNodeData> nodes,
        in TrafficPathComponent path)
    {
        if (!IsInWorld || nodes.Length < 3 || path.LocalPathNodeIndex < 1 || path.LocalPathNodeIndex >= nodes.Length)
            return false;
        var exit = (nodes[^1].Position - nodes[^2].Position).Normalized();
        if (Vector3.Dot(exit, forward) > StraightOn)
            return false;
        float rest = end;
        var from = origin;
        for (int i = path.LocalPathNodeIndex; i <= nodes.Length && rest > 0; i++)
        {
            // Behind the path's end it goes straight on.
            var way = i < nodes.Length ? nodes[i].Position - from : exit * rest;
            float length = way.Length();
            var to = length > rest ? from + way * (rest / length) : from + way;
            if (IsAnyBeside(people, from, to))
                return true;
            rest -= length;
            from = to;
        }
        return false;
    }

    bool IsAnyBeside(MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people, Vector3 from, Vector3 to)
    {
        var reach = new Vector3(halfWidthOfAll);
        var first = HashMapHelper.GetHashPosition(Vector3.Min(from, to) - reach);
        var last = HashMapHelper.GetHashPosition(Vector3.Max(from, to) + reach);
        for (int x = first.X; x <= last.X; x++)
            for (int z = first.Z; z <= last.Z; z++)
                foreach (ref readonly var person in people[HashMapHelper.GetHashMapPositionWithCell(new HashCell(x, 0, z))])
                    if (person.IsObstacle && MathF.Abs(person.Position.Y - from.Y) <= config.MaxYDiff
                        && Vector3.DistanceSquared(
                            Math3d.ProjectPointOnLineSegment(from, to, person.Position),
                            person.Position) < halfWidthOfAll * halfWidthOfAll)
                        return true;
        return false;
    }

    bool IsInWayOfBody(Vector3 person)
    {
        var way = person - origin;
        float ahead = Vector3.Dot(forward, way);
        return MathF.Abs(Vector3.Dot(right, way)) < bodyHalfWidth
            && ahead > bodyStart
            && ahead < bodyEnd
            && MathF.Abs(way.Y) <= config.MaxYDiff;
    }

    float Length(float speed)
    {
        var from = config.MinMaxSpeedArea.X;
        var doubled = config.MinMaxSpeedArea.Y;
        return config.DynamicSpeedArea && speed > from
            ? config.SquareLength * (1 + (speed - from) / (doubled - from))
            : config.SquareLength;
    }

    bool Contains(in NpcHashMapSystem.NpcHashEntityComponent person)
    {
        var way = person.Position - origin;
        float ahead = Vector3.Dot(forward, way);
        float side = Vector3.Dot(right, way);
        return way.Flat().LengthSquared() <= config.CheckDistanceSQ
            && MathF.Abs(way.Y) <= config.MaxYDiff
            && ahead >= start && ahead <= end
            && (MathF.Abs(side) <= halfWidthOfAll
                || MathF.Abs(side) <= halfWidth && -MathF.Sign(side) * Vector3.Dot(right, person.Forward) > ComingNearer);
    }
}
