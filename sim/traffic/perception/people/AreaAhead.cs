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

    /// <summary>The speed, in metres per second, from which the checked area has its full width.</summary>
    const float DrivingSpeed = 3;

    /// <summary>Cosine above which a pedestrian's direction counts as leading towards the line on which the car drives.</summary>
    const float ComingNearer = 0.5f;

    /// <summary>Braking that every car reaches, in metres per second squared, and seconds until it begins to brake.</summary>
    const float BrakingRate = 12, ReactionTime = 0.1f;

    /// <summary>
    /// The greatest stopping distance that counts, in metres. No car of the traffic needs more, unless it was flung away.
    /// </summary>
    const float LongestStop = 40;

    /// <summary>Metres that stay free when a fast car stops for people.</summary>
    const float RoomBeforePeople = 1;

    /// <summary>Metres before its bumper at which a slow car stops for people. They feel it from farther away, and step aside.</summary>
    const float RoomAtWalkingPace = 0.1f;

    /// <summary>
    /// The speed of people who walk, in metres per second, and the most metres that a car expects them to walk until it stands. From
    /// farther away, they may still stop at the kerb.
    /// </summary>
    const float WalkingSpeed = 1.4f, LongestStride = 0.7f;

    /// <summary>How far the rear axle lies behind the car's middle, as a share of half its length.</summary>
    const float RearAxle = 0.4f;

    /// <summary>The line ahead counts as straight while the cosine of the angle between it and the car's direction is larger.</summary>
    const float StraightOn = 0.97f;

    readonly TrafficNpcObstacleConfig config;

    /// <summary>The direction in which the car drives, or is about to. "Ahead" always means this direction.</summary>
    readonly Vector3 forward;
    readonly Vector3 origin, right;
    readonly bool backsUp;

    /// <summary>Metres ahead of <see cref="origin"/>.</summary>
    readonly float start, end;

    /// <summary>Metres from <see cref="origin"/> beyond which nobody counts.</summary>
    readonly float sight;
    readonly float halfWidth;

    /// <summary>At a greater distance from the car's line, only pedestrians who approach it count.</summary>
    readonly float halfWidthOfAll;

    /// <summary>
    /// The ground that the car covers until it stands, with some room beside it. A car so slow that it may touch pedestrians doesn't need
    /// this room.
    /// </summary>
    readonly float bodyStart, bodyEnd, bodyHalfWidth;

    /// <summary>
    /// Metres by which the car's body moves to the right until it stands: at <see cref="origin"/>, and how many more for each metre ahead.
    /// In a bend, the front of a long vehicle swings aside faster than the vehicle drives.
    /// </summary>
    readonly float slide, swing;

    /// <summary>Metres that a pedestrian walks until the car stands; 0 if the car is slow.</summary>
    readonly float stride;

    /// <param name="extents">Half the car's size.</param>
    /// <param name="speed">Metres per second.</param>
    /// <param name="offset">Metres ahead of the car's pivot at which the checked area starts.</param>
    /// <param name="velocity">The velocity of the car's middle, in metres per second, or zero if it isn't known.</param>
    /// <param name="turnRate">Radians per second to the right, or 0 for a car on wheels. That one turns about its rear axle.</param>
    public AreaAhead(
        in LocalTransform car,
        Vector3 extents,
        float speed,
        float offset,
        bool backsUp,
        Vector3 velocity,
        float turnRate,
        TrafficNpcObstacleConfig config)
    {
        this.config = config;
        this.backsUp = backsUp;
        forward = backsUp ? -car.Forward : car.Forward;
        right = car.Right;
        origin = car.Position + forward * offset;
        halfWidthOfAll = extents.X + config.SideOffsetX * config.StandingSideRate;
        halfWidth = float.Lerp(halfWidthOfAll, extents.X + config.SideOffsetX, MathF.Min(speed / DrivingSpeed, 1));
        start = config.RateOffsetZ * extents.Z;
        var stopping = StoppingDistance(speed);
        // A fast car has to look farther ahead than usual, or it couldn't stop for the people it sees.
        sight = MathF.Max(MathF.Sqrt(config.CheckDistanceSQ), extents.Z - offset + stopping + config.TouchDistance + RoomBeforePeople);
        end = MathF.Min(start + Length(speed), sight);
        if (config.TouchDistance <= 0)
            return;
        var isFast = speed > config.TouchSpeed;
        bodyStart = -extents.Z - offset;
        // Somebody behind a car that backs up doesn't expect it, and its driver sees him badly.
        bodyEnd = extents.Z + stopping + (isFast || backsUp ? config.TouchDistance : RoomAtWalkingPace) - offset;
        bodyHalfWidth = extents.X + (isFast ? config.TouchDistance : 0);
        stride = isFast ? StrideUntilStop(speed) : 0;
        // While other cars drive forwards, PeopleInTurn looks along the line on which they turn.
        if (!isFast || extents.Z <= PeopleInTurn.LongExtent && !backsUp)
            return;
        var aside = Vector3.Dot(velocity.Normalized(), right) * stopping;
        var turn = turnRate == 0 ? aside / (RearAxle * extents.Z) : turnRate * stopping / speed;
        swing = backsUp ? -turn : turn;
        slide = aside + swing * offset;
    }

    /// <summary>Metres that a car drives until it stands.</summary>
    internal static float StoppingDistance(float speed) =>
        MathF.Min(speed * ReactionTime + speed * speed / (2 * BrakingRate), LongestStop);

    /// <summary>Metres that a pedestrian walks until the car stands.</summary>
    internal static float StrideUntilStop(float speed) => MathF.Min((ReactionTime + speed / BrakingRate) * WalkingSpeed, LongestStride);

    internal bool IsInWorld => origin.LengthSquared() < EndOfWorld * EndOfWorld;

    /// <param name="onlyHit">Whether only people count whom the car would hit, as for a trailer.</param>
    /// <param name="passesClose">Whether only they count, and those who lie on the ground and are about to get up.</param>
    public bool HasAny(MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people, bool onlyHit = false, bool passesClose = false)
    {
        if (!IsInWorld)
            return false;
        var from = MathF.Min(start, bodyStart);
        var to = MathF.Max(end, bodyEnd);
        var middle = origin + forward * ((from + to) / 2);
        var mostAside = MathF.Abs(slide) + MathF.Abs(swing) * MathF.Max(bodyEnd, -bodyStart);
        var reach = Vector3.Abs(forward) * ((to - from) / 2)
            + Vector3.Abs(right) * MathF.Max(halfWidth, bodyHalfWidth + mostAside)
            + new Vector3(stride);
        foreach (var key in GroundCells.Between(middle - reach, middle + reach))
            foreach (ref readonly var person in people[key])
                if (onlyHit ? IsInDanger(person) : IsBlocking(person, passesClose && config.TouchDistance > 0))
                    return true;
        return false;
    }

    /// <summary>
    /// Cars leave room for pedestrians who are getting up, but drive past those whom a car keeps on the ground. Otherwise both would wait.
    /// </summary>
    bool IsBlocking(in NpcHashMapSystem.NpcHashEntityComponent person, bool passesClose) => person.Fall switch
    {
        NpcHashMapSystem.FallStage.GetsUp when config.TouchDistance > 0 => Contains(person),
        NpcHashMapSystem.FallStage.IsHeldDown => false,
        _ => !passesClose && person.IsObstacle && Contains(person) || IsInDanger(person),
    };

    bool IsInDanger(in NpcHashMapSystem.NpcHashEntityComponent person) =>
        person.Fall == NpcHashMapSystem.FallStage.IsUp
        && (IsBlockingBody(person.Position) || person.Walks && IsBlockingBody(person.Position + person.Forward * stride));

    /// <summary>Whether a pedestrian is near the car's line where it no longer leads straight ahead.</summary>
    /// <param name="nodes">The nodes of the car's path.</param>
    /// <param name="next">Those of the path that follows it, or none.</param>
    public bool TurnsTowardsAny(
        MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people,
        ReadOnlySpan<RouteNodeData> nodes,
        ReadOnlySpan<RouteNodeData> next,
        int nextNode)
    {
        if (backsUp || !IsInWorld || nextNode < 1)
            return false;
        var line = new LineAhead(origin, forward, end);
        return IsAnyBeside(people, nodes[Math.Min(nextNode, nodes.Length)..], ref line)
            || !next.IsEmpty && IsAnyBeside(people, next[1..], ref line)
            || line.Turns && IsAnyBeside(people, line.From, line.From + line.Direction * line.Rest, end - line.Rest);
    }

    /// <summary>The rest of the line that a car follows.</summary>
    record struct LineAhead(Vector3 From, Vector3 Direction, float Rest)
    {
        /// <summary>Whether the line has left the straight one. Up to there, the area ahead is enough.</summary>
        public bool Turns;
    }

    bool IsAnyBeside(
        MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people,
        ReadOnlySpan<RouteNodeData> nodes,
        ref LineAhead line)
    {
        foreach (ref readonly var node in nodes)
        {
            var offset = node.Position - line.From;
            var length = MathF.Min(offset.Length(), line.Rest);
            if (length <= 0)
                break;
            line.Direction = offset.Normalized();
            line.Turns |= Vector3.Dot(line.Direction, forward) < StraightOn;
            var to = line.From + line.Direction * length;
            if (line.Turns && IsAnyBeside(people, line.From, to, end - line.Rest))
                return true;
            line.From = to;
            line.Rest -= length;
        }
        return false;
    }

    /// <param name="ahead">Metres that the car drives to the first point.</param>
    bool IsAnyBeside(MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people, Vector3 from, Vector3 to, float ahead)
    {
        // A slow car can still stop when it touches somebody who only stands beside its line.
        var halfWidthOfBody = stride > 0 && ahead < bodyEnd ? bodyHalfWidth : 0;
        var reach = new Vector3(halfWidthOfAll);
        foreach (var key in GroundCells.Between(Vector3.Min(from, to) - reach, Vector3.Max(from, to) + reach))
            foreach (ref readonly var person in people[key])
            {
                var width = person.IsObstacle ? halfWidthOfAll : person.Fall == NpcHashMapSystem.FallStage.IsUp ? halfWidthOfBody : 0;
                var isNear = IsWithin(width, from, to, person.Position)
                    || person.Walks && IsWithin(width, from, to, person.Position + person.Forward * stride);
                if (isNear && MathF.Abs(person.Position.Y - from.Y) <= config.MaxYDiff)
                    return true;
            }
        return false;
    }

    static bool IsWithin(float distance, Vector3 from, Vector3 to, Vector3 place) =>
        Vector3.DistanceSquared(Math3d.ProjectPointOnLineSegment(from, to, place), place) < distance * distance;

    bool IsBlockingBody(Vector3 person)
    {
        var offset = person - origin;
        var ahead = Vector3.Dot(forward, offset);
        var aside = Vector3.Dot(right, offset);
        var asideAtStop = aside - slide - swing * ahead;
        return MathF.Min(aside, asideAtStop) < bodyHalfWidth
            && MathF.Max(aside, asideAtStop) > -bodyHalfWidth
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
        return offset.Flat().LengthSquared() <= sight * sight
            && MathF.Abs(offset.Y) <= config.MaxYDiff
            && ahead >= start && ahead <= end
            && (MathF.Abs(side) <= halfWidthOfAll
                || MathF.Abs(side) <= halfWidth && -MathF.Sign(side) * Vector3.Dot(right, person.Forward) > ComingNearer);
    }
}
