using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// The rectangle on the ground in which no pedestrian may be if a car is to drive on. It starts beside the car and grows with its speed.
/// </summary>
readonly struct AreaAhead
{
    /// <summary>Metres from the world's origin beyond which a car was flung out of the world, so that it can't hit anyone.</summary>
    const float EndOfWorld = 1e7f;

    /// <summary>Metres per second from which on the checked area has its full width.</summary>
    const float DrivingSpeed = 3;

    /// <summary>Cosine above which a pedestrian's direction counts as leading towards the line on which the car drives.</summary>
    const float ComingNearer = 0.5f;

    /// <summary>Braking that every car reaches, in metres per second squared, and seconds until it begins to brake.</summary>
    const float BrakingRate = 12, ReactionTime = 0.1f;

    /// <summary>Metres. No car of the traffic needs more, but one may have been flung away.</summary>
    const float LongestStop = 40;

    /// <summary>Metres that stay free when a fast car stops for people.</summary>
    const float RoomBeforePeople = 1;

    /// <summary>A car doesn't turn if the cosine of the angle between its direction and that of its path's end is larger.</summary>
    const float StraightOn = 0.97f;

    readonly TrafficNpcObstacleConfig config;
    readonly Vector3 origin, forward, right;

    /// <summary>Metres ahead of <see cref="origin"/>.</summary>
    readonly float start, end;

    /// <summary>Metres from <see cref="origin"/> beyond which nobody counts.</summary>
    readonly float sight;
    readonly float halfWidth;

    /// <summary>At a greater distance from the car's line, only pedestrians who approach it count.</summary>
    readonly float halfWidthOfAll;

    /// <summary>The ground that the car covers until it stands. Empty for a car so slow that it may touch pedestrians.</summary>
    readonly float bodyStart, bodyEnd, bodyHalfWidth;

    /// <param name="extents">Half the car's size.</param>
    /// <param name="speed">Metres per second, negative when the car backs up.</param>
    /// <param name="offset">Metres ahead of the car's pivot at which the checked area starts.</param>
    public AreaAhead(in LocalTransform car, Vector3 extents, float speed, float offset, TrafficNpcObstacleConfig config)
    {
        this.config = config;
        forward = car.Forward;
        right = car.Right;
        origin = car.Position + forward * offset;
        halfWidthOfAll = extents.X + config.SideOffsetX * config.StandingSideRate;
        halfWidth = float.Lerp(halfWidthOfAll, extents.X + config.SideOffsetX, MathF.Min(MathF.Abs(speed) / DrivingSpeed, 1));
        start = config.RateOffsetZ * extents.Z;
        var stopping = MathF.Abs(speed) * ReactionTime + speed * speed / (2 * BrakingRate);
        var untilItStands = MathF.Min(stopping, LongestStop) + config.TouchDistance;
        // A fast car has to look farther ahead than usual, or it couldn't stop for the people it sees.
        sight = MathF.Max(MathF.Sqrt(config.CheckDistanceSQ), extents.Z - offset + untilItStands + RoomBeforePeople);
        end = MathF.Min(start + Length(speed), sight);
        if (config.TouchDistance <= 0 || MathF.Abs(speed) <= config.TouchSpeed)
            return;
        var distance = MathF.CopySign(untilItStands, speed);
        bodyStart = MathF.Min(distance, 0) - extents.Z - offset;
        bodyEnd = MathF.Max(distance, 0) + extents.Z - offset;
        bodyHalfWidth = extents.X + config.TouchDistance;
    }

    /// <summary>True if the car is about to back up. Then people in front of it don't matter.</summary>
    public bool LeadsAway { get; init; }

    bool IsInWorld => origin.LengthSquared() < EndOfWorld * EndOfWorld;

    public bool HasAny(MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people)
    {
        if (!IsInWorld)
            return false;
        var from = MathF.Min(start, bodyStart);
        var to = MathF.Max(end, bodyEnd);
        var middle = origin + forward * ((from + to) / 2);
        var reach = Vector3.Abs(forward) * ((to - from) / 2) + Vector3.Abs(right) * MathF.Max(halfWidth, bodyHalfWidth);
        foreach (var key in GroundCells.Between(middle - reach, middle + reach))
            foreach (ref readonly var person in people[key])
                if (IsBlocking(person))
                    return true;
        return false;
    }

    /// <summary>
    /// Cars leave room for pedestrians who are getting up, but drive past those whom a car keeps on the ground. Otherwise both would wait.
    /// </summary>
    bool IsBlocking(in NpcHashMapSystem.NpcHashEntityComponent person) => person.Fall switch
    {
        NpcHashMapSystem.FallStage.GetsUp when config.TouchDistance > 0 => Contains(person),
        NpcHashMapSystem.FallStage.IsHeldDown => false,
        _ => person.IsObstacle && Contains(person) || IsBlockingBody(person.Position),
    };

    /// <summary>Whether a pedestrian is near the rest of the car's path, if that doesn't lead straight ahead.</summary>
    public bool TurnsTowardsAny(
        MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people,
        ReadOnlySpan<RouteNodeData> nodes,
        in TrafficPathComponent path)
    {
        if (LeadsAway || !IsInWorld || nodes.Length < 3 || path.LocalPathNodeIndex < 1 || path.LocalPathNodeIndex >= nodes.Length)
            return false;
        var exit = (nodes[^1].Position - nodes[^2].Position).Normalized();
        if (Vector3.Dot(exit, forward) > StraightOn)
            return false;
        var rest = end;
        var from = origin;
        for (var i = path.LocalPathNodeIndex; i <= nodes.Length && rest > 0; i++)
        {
            // After the path's end, the car is expected to drive straight on.
            var offset = i < nodes.Length ? nodes[i].Position - from : exit * rest;
            var length = offset.Length();
            var to = length > rest ? from + offset * (rest / length) : from + offset;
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
        foreach (var key in GroundCells.Between(Vector3.Min(from, to) - reach, Vector3.Max(from, to) + reach))
            foreach (ref readonly var person in people[key])
                if (person.IsObstacle && MathF.Abs(person.Position.Y - from.Y) <= config.MaxYDiff
                    && Vector3.DistanceSquared(
                        Math3d.ProjectPointOnLineSegment(from, to, person.Position),
                        person.Position) < halfWidthOfAll * halfWidthOfAll)
                    return true;
        return false;
    }

    bool IsBlockingBody(Vector3 person)
    {
        var offset = person - origin;
        var ahead = Vector3.Dot(forward, offset);
        return MathF.Abs(Vector3.Dot(right, offset)) < bodyHalfWidth
            && ahead > bodyStart
            && ahead < bodyEnd
            && MathF.Abs(offset.Y) <= config.MaxYDiff;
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
        var offset = person.Position - origin;
        var ahead = Vector3.Dot(forward, offset);
        var side = Vector3.Dot(right, offset);
        return !LeadsAway
            && offset.Flat().LengthSquared() <= sight * sight
            && MathF.Abs(offset.Y) <= config.MaxYDiff
            && ahead >= start && ahead <= end
            && (MathF.Abs(side) <= halfWidthOfAll
                || MathF.Abs(side) <= halfWidth && -MathF.Sign(side) * Vector3.Dot(right, person.Forward) > ComingNearer);
    }
}
