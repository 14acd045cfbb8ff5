using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds how fast a car may drive without touching another one, whatever lanes they are on. Cars that change lanes, merge or
/// drive round something leave the ground of their own lane, so that others don't meet them there.
/// </summary>
readonly struct BodiesAhead(EntityManager entities, PathGraphSystem.Singleton graph, float frameTime)
{
    /// <summary>Metres per second at which a car closes up to another one, until it would touch it.</summary>
    const float Creeping = 0.8f;

    /// <summary>Metres per second up to which a car counts as creeping, since few cars keep exactly to <see cref="Creeping"/>.</summary>
    const float MaybeCreeping = 1.2f;

    /// <summary>Metres in which a creeping car stops.</summary>
    const float StepToStop = 0.3f;

    /// <summary>Seconds until two cars side by side touch, below which the rear one falls back.</summary>
    const float TimeToFallBack = 1;

    /// <summary>
    /// Metres to either side of the car's line within which the middle of another one has to be. In a bend, a car leaves its line by less
    /// than two metres until it stands.
    /// </summary>
    const float ReachAside = 5;

    /// <summary>Metres beyond the distance that the car needs to stop within which the middle of another one has to be.</summary>
    const float ReachAhead = 7;

    /// <summary>
    /// Metres behind the car's middle within which longer vehicles are checked, too. In a bend, the front of a bus stands out into the next
    /// lane, and a car there has to stay behind that front.
    /// </summary>
    const float ReachBehind = 4;

    /// <summary>
    /// Half the length in metres above which a vehicle also checks cars beside its rear half. That half swings out in a bend, and cuts in
    /// when the vehicle turns onto another lane.
    /// </summary>
    const float LongExtent = 3.2f;

    /// <summary>
    /// Metres beyond which no car looks ahead. If the physics throws a car away, it may be so fast for a moment that it would search half
    /// the world.
    /// </summary>
    const float FarthestLook = 300;

    /// <summary>Cosine of the angle within which two cars count as driving in the same direction.</summary>
    const float SameDirection = 0.5f;

    /// <summary>Cosine of the angle beyond which two cars face each other, and give each other room as they pass.</summary>
    const float Oncoming = -0.7f;

    readonly CarHashMapSystem.Singleton cars = entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found : default;

    /// <summary>Seconds until the car slows down.</summary>
    readonly float reactionTime = Reaction.Time(frameTime);

    /// <summary>How much faster a car may get until it brakes, in metres per second.</summary>
    readonly float speedGain = Reaction.SpeedGain(frameTime);

    /// <summary>The speed at which a car may be when it begins to brake.</summary>
    internal float ExpectedSpeed(in SpeedComponent speed, bool waits) =>
        waits ? speed.Value : MathF.Max(MathF.Max(speed.Value, Creeping), MathF.Min(speed.Value + speedGain, speed.LaneLimit));

    /// <summary>A car that looks ahead.</summary>
    /// <param name="speed">The speed at which it may be when it begins to brake.</param>
    /// <param name="nextPath">The path that follows its own.</param>
    internal readonly ref struct LookingCar(
        Entity entity,
        ref readonly LocalTransform transform,
        ref readonly BoundsComponent bounds,
        ref readonly TrafficPathComponent path,
        int nextPath,
        float speed)
    {
        public readonly Entity Entity = entity;
        public readonly ref readonly LocalTransform Transform = ref transform;
        public readonly ref readonly BoundsComponent Bounds = ref bounds;
        public readonly ref readonly TrafficPathComponent Path = ref path;
        public readonly int NextPath = nextPath;
        public readonly float Speed = speed;
    }

    /// <summary>
    /// Returns infinity if nothing is in the way. PERF: this looks at all cars near by, and takes longer if the checks within its loop are
    /// methods of their own.
    /// </summary>
    /// <param name="blocking">The vehicle that the car would touch at once if it drove on, however slowly.</param>
    /// <param name="aside">The side to which the car has to steer because it passes another one closely: 1 for right, -1 for left; 0 for
    /// straight on.</param>
    /// <param name="ground">Serves for the calculation. PERF: it is so large that it would take long to create one for each car.</param>
    internal float SafeSpeed(in LookingCar car, out Entity blocking, out int aside, ref LineAhead ground)
    {
        var speed = car.Speed;
        ref readonly var path = ref car.Path;
        blocking = Entity.Null;
        aside = 0;
        if (cars.CarHashMap is null || speed < Creeping || path.PathDirection == PathForwardType.Backward)
            return float.PositiveInfinity;
        Vector3 forward = car.Transform.Forward.Flat(), extents = car.Bounds.Extents;
        var position = car.Transform.Position.Flat() + forward * car.Bounds.Center.Z;
        var distance = MathF.Min(speed * StoppingTime(speed), FarthestLook);
        var turns = SteeredLine.Turns(path, position, forward, distance);
        var isLong = extents.Z > LongExtent;
        var (first, last) = CornersAround(position, forward, extents.Z, distance, turns);
        var own = new BodyOnGround(position, forward, extents, forward * speed);
        var next = speed <= MaybeCreeping ? AfterStep(own, path, car.NextPath) : own;
        var isKnown = false;
        var safe = float.PositiveInfinity;
        foreach (var cell in cars.OccupiedCells.Between(first, last))
            foreach (ref readonly var other in cars.CarHashMap[HashMapHelper.GetHashMapPositionWithCell(cell)])
            {
                var offset = other.Middle - position;
                var ahead = Vector3.Dot(offset, forward);
                var toRight = offset.X * forward.Z - offset.Z * forward.X;
                var isAhead = ahead > (turns ? MathF.Min(extents.Z - other.BoundsExtents.Z, 0) : 0);
                if (!isAhead && (!isLong || ahead <= -extents.Z - other.BoundsExtents.Z)
                    || MathF.Abs(toRight) > ReachAside + other.BoundsExtents.Z
                    || MathF.Abs(other.Position.Y - car.Transform.Position.Y) > FreeGround.HeightDifference)
                    continue;
                var gap = ahead - extents.Z - other.BoundsExtents.Z;
                if (isAhead && speed > MaybeCreeping && gap > FarthestGap(speed, Vector3.Dot(other.Velocity, forward)))
                    continue;
                var meeting = Meet(forward, gap, speed, other);
                if (!isAhead)
                    meeting = meeting with { Time = StoppingTime(speed) };
                if (speed <= MaybeCreeping
                    && next.DistanceTo(meeting.Other) < MathF.Min(own.DistanceTo(meeting.Other), 0)
                    && !FreeGround.IsPartOf(entities, car.Entity, other.Entity))
                {
                    blocking = other.Entity;
                    aside = MathF.Abs(toRight) < extents.X ? 0 : -MathF.Sign(toRight);
                    return Creeping;
                }
                if (meeting.Speed >= safe || meeting.IsTooFar(speed) || !isAhead && DrivesIntoStanding(meeting, own))
                    continue;
                if (turns && !isKnown)
                    ground = new LineAhead(SteeredLine.Now(graph, own, path, car.NextPath), distance);
                isKnown = true;
                if ((turns ? ground.Touches(speed, meeting.Other, meeting.Time) : own.Touches(meeting.Other, meeting.Time))
                    && !FreeGround.IsPartOf(entities, car.Entity, other.Entity))
                {
                    safe = meeting.Speed;
                    aside = toRight < 0 && FaceEachOther(meeting.Other, forward) ? 1 : 0;
                }
            }
        return safe;
    }

    /// <summary>Returns the corners of the area in which there may be cars that matter, as cells of the map.</summary>
    /// <param name="distance">Metres that the car needs to stop.</param>
    /// <param name="turns">Whether it drives through a bend.</param>
    static (HashCell First, HashCell Last) CornersAround(Vector3 position, Vector3 forward, float halfLength, float distance, bool turns)
    {
        var nearest = halfLength > LongExtent ? position - forward * halfLength : turns ? position - forward * ReachBehind : position;
        var farthest = position + forward * (halfLength + distance + ReachAhead);
        var reachAside = new Vector3(MathF.Abs(forward.Z), 0, MathF.Abs(forward.X)) * ReachAside;
        return (
            HashMapHelper.GetHashPosition(Vector3.Min(nearest, farthest) - reachAside),
            HashMapHelper.GetHashPosition(Vector3.Max(nearest, farthest) + reachAside));
    }

    /// <summary>
    /// PERF: metres beyond which <see cref="Meeting.IsTooFar"/> is true, however the other car drives on. Most cars needn't be looked at
    /// more closely.
    /// </summary>
    float FarthestGap(float speed, float otherSpeed)
    {
        const float inexactness = 0.01f;
        var closing = speed - MathF.Min(otherSpeed, 0);
        return closing * StoppingTime(closing) + 1 + inexactness;
    }

    /// <summary>Whether the other one would touch this car even if it stood. Then it doesn't help to brake.</summary>
    static bool DrivesIntoStanding(in Meeting meeting, in BodyOnGround own) =>
        (own with { Velocity = Vector3.Zero }).Touches(meeting.Other, meeting.Time);

    static bool FaceEachOther(in BodyOnGround other, Vector3 forward) => Vector3.Dot(other.Forward, forward) <= Oncoming;

    BodyOnGround AfterStep(in BodyOnGround own, in TrafficPathComponent path, int nextPath)
    {
        var line = SteeredLine.Now(graph, own, path, nextPath);
        line.DriveFor(StepToStop);
        return line.Place;
    }

    /// <summary>Time after which a car has covered the distance that it needs to brake, if it doesn't brake.</summary>
    float StoppingTime(float speed) => reactionTime + speed / (2 * Reaction.Full);

    /// <summary>How a car meets another one that is ahead of it.</summary>
    /// <param name="Gap">Metres between the two; below 0 if they are side by side.</param>
    /// <param name="Time">Seconds within which they may not touch.</param>
    /// <param name="Speed">The speed that the car has to take if they would touch.</param>
    readonly record struct Meeting(BodyOnGround Other, float Gap, float OtherSpeed, float Time, float Speed)
    {
        /// <summary>
        /// Whether the other car is too far away to be touched in that time. This is a quick check before the exact one, so it leaves a
        /// metre to spare. If the other car is faster, the two may still be side by side.
        /// </summary>
        internal bool IsTooFar(float speed) => Gap > MathF.Max(speed - OtherSpeed, 0) * Time + 1;
    }

    Meeting Meet(Vector3 forward, float gap, float speed, in CarHashEntityComponent other)
    {
        var velocity = other.Velocity.Flat();
        var otherSpeed = Vector3.Dot(velocity, forward);
        var body = new BodyOnGround(
            other.Middle.Flat(),
            Vector3.Transform(Vector3.UnitZ, other.Rotation).Flat(),
            other.BoundsExtents,
            velocity);
        var time = StoppingTime(MathF.Max(speed - otherSpeed, 0));
        var backsUp = Vector3.Dot(velocity, body.Forward) < -Creeping;
        var together = otherSpeed > 0 && Vector3.Dot(backsUp ? -body.Forward : body.Forward, forward) > SameDirection;
        if (together && gap < 0)
            return new Meeting(body, gap, otherSpeed, MathF.Max(time, TimeToFallBack), Creeping);

        // A car that backs up towards this one may go on until it touches it.
        if (backsUp && !together)
            return new Meeting(body, gap, otherSpeed, time, MathF.Max(otherSpeed, Creeping));
        return MeetBraking(forward, gap, speed, body, together);
    }

    /// <summary>
    /// The other car may brake at any time. So it gets only as far as it needs to stop: if it drives ahead of this one, with full force.
    /// Such a car may also drive on, and get onto this one's lane.
    /// </summary>
    Meeting MeetBraking(Vector3 forward, float gap, float speed, in BodyOnGround other, bool together)
    {
        var otherSpeed = other.Velocity.Length();
        var metres = otherSpeed * (together ? otherSpeed / (2 * Reaction.Hardest) : StoppingTime(otherSpeed));
        var time = StoppingTime(speed);
        var lost = other.Velocity * MathF.Max(1 - metres / MathF.Max(otherSpeed * time, 0.01f), 0);
        var velocity = other.Velocity - (together ? forward * Vector3.Dot(lost, forward) : lost);
        return new Meeting(
            other with { Velocity = velocity },
            gap,
            Vector3.Dot(velocity, forward),
            time,
            together ? MathF.Max(Reaction.SpeedToStopIn(gap + metres, frameTime), Creeping) : Creeping);
    }
}
