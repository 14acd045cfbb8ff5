using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Gets one car out of a ring of waiting cars. The others back up as planned, and wait until this car has passed. Before they drive on,
/// they also let vehicles pass that already stand where they want to drive next. Vehicles that come later have to wait, or the others would
/// never get on.
/// </summary>
sealed class Standoff
{
    /// <summary>Seconds without any progress after which the attempt ends while the car passes.</summary>
    const double Patience = 6;

    /// <summary>The same afterwards, while the others let vehicles pass.</summary>
    const double PatienceAfterwards = 2;

    /// <summary>Seconds until the next call, with room for slow frames.</summary>
    const float UntilNextCall = 0.5f;

    /// <summary>Metres that count as progress.</summary>
    const float Progress = 0.5f;

    /// <summary>Metres around the car within which others have to wait for it.</summary>
    const float Reach = 35;

    /// <summary>Metres for which each of the others has backed up.</summary>
    readonly float[] backedUp = new float[RoomPlan.MostBackingUp];

    Surroundings surroundings;
    RoomPlan plan = new();

    /// <summary>Metres for which the car has driven.</summary>
    float driven;
    double lastProgress;

    /// <summary>Where the vehicle that went last was at that time.</summary>
    Vector3 lastPlace;

    internal Entity Car => plan.Car;

    /// <summary>Whether the car has passed.</summary>
    internal bool HasSucceeded { get; private set; }

    EntityManager Entities => surroundings.Entities;

    /// <summary>The ground that the others need on their next metres.</summary>
    ReadOnlySpan<BodyOnGround> NeededNext => plan.NeededByOthers;

    /// <param name="plan">Becomes the plan of the last time. PERF: it can be used again.</param>
    internal void Begin(in Surroundings surroundings, ref RoomPlan plan, double now)
    {
        this.surroundings = surroundings;
        (this.plan, plan) = (plan, this.plan);
        this.plan.FindNeededByOthers();
        Array.Clear(backedUp);
        (driven, lastProgress, lastPlace, HasSucceeded) = (0, now, Vector3.Zero, false);
    }

    internal bool Concerns(Entity vehicle) => vehicle == Car || plan.BacksUp(vehicle);

    /// <summary>Returns false when the others can drive on, or the car has got no farther.</summary>
    internal bool Continue(float now, float frameTime)
    {
        var goes = HasSucceeded ? FindNext() : Car;
        if (!surroundings.TryFind(goes, out var car))
            return false;
        WatchProgress(car.Position.Flat(), now);
        if (now - lastProgress > (HasSucceeded ? PatienceAfterwards : Patience))
            return false;
        for (var i = 0; i < plan.Others.Count; i++)
            MakeRoom(plan.Others[i], goes, ref backedUp[i], now, frameTime);
        StopOthers(car, now, frameTime);
        if (IsFreeAhead(car, frameTime))
            surroundings.Rights.Go(goes, RightToGoReason.OpensRing, Closeness.Touching, now + UntilNextCall);
        else
            surroundings.Rights.Stop(goes);
        return true;
    }

    /// <summary>Finds a vehicle that already stands where the others want to drive next.</summary>
    Entity FindNext()
    {
        foreach (var (vehicle, body) in surroundings.Find(plan.Places[0].Position, Reach))
            if (!Concerns(vehicle) && IsOn(NeededNext, body))
                return vehicle;
        return Entity.Null;
    }

    /// <summary>The car's speed says nothing: the wheels of one that pushes against another may spin.</summary>
    void WatchProgress(Vector3 place, float now)
    {
        if (HasSucceeded)
        {
            if (Vector3.Distance(place, lastPlace) > Progress)
                (lastPlace, lastProgress) = (place, now);
            return;
        }
        var metres = Vector3.Distance(place, plan.Places[0].Position);
        NoteProgress(ref driven, metres, now);
        HasSucceeded = metres + Progress >= plan.PassedAfter;
    }

    void NoteProgress(ref float before, float metres, float now)
    {
        if (metres <= before + Progress)
            return;
        before = metres;
        lastProgress = now;
    }

    void MakeRoom(in RoomPlan.BackingUp other, Entity goes, ref float backedUp, float now, float frameTime)
    {
        if (!Entities.IsEnabled<HasDriverTag>(other.Car))
            return;
        surroundings.Rights.LetPass(other.Car, goes, RightToGoReason.OpensRing, now + UntilNextCall);
        var transform = Entities.Read<LocalTransform>(other.Car);
        var metres = Vector3.Distance(transform.Position.Flat(), other.Start);
        NoteProgress(ref backedUp, metres, now);
        var forwards = Vector3.Dot(other.Point - transform.Position, transform.Forward) > 0;
        if (metres > other.Metres - Progress || !CanBackUpNow(other.Car, forwards, frameTime))
            return;
        var move = AvoidanceEvents.MakeRoom(
            other.Car,
            other.Point with { Y = transform.Position.Y },
            Vector3.Distance(other.Point.Flat(), other.Start) - other.Metres,
            forwards);
        BackUp.Begin(Entities, move, BackUpReason.LetsOthersPass);
    }

    /// <summary>A car that has others close behind it waits until they have backed up, too.</summary>
    bool CanBackUpNow(Entity other, bool forwards, float frameTime)
    {
        var state = Entities.Read<TrafficAvoidanceComponent>(other).State;
        var isFree = state == AvoidanceState.Default && !Entities.Has<TrafficCustomDestinationComponent>(other);
        var givesUpItsMove = plan.MayTouch && state != AvoidanceState.CyclicObstacleAvoidance;
        return (isFree || givesUpItsMove)
            && !Entities.Read<TrafficStateComponent>(other).IsIdle
            && surroundings.FindInTheWay(other, forwards, Reaction.LongestStop(BodyOnGround.Gap, speed: 0, frameTime)) == Entity.Null;
    }

    /// <summary>Whoever is about to drive onto ground that is needed lets the car pass.</summary>
    void StopOthers(in CarHashData car, float now, float frameTime)
    {
        foreach (var (vehicle, body) in surroundings.Find(plan.Places[0].Position, Reach))
            if (vehicle != car.Entity
                && vehicle != car.ObstacleEntity
                && !Concerns(vehicle)
                && !IsNeeded(body)
                && IsComing(vehicle, frameTime))
                surroundings.Rights.LetPass(vehicle, car.Entity, RightToGoReason.OpensRing, now + UntilNextCall);
    }

    /// <summary>
    /// Whether a vehicle is about to drive onto ground that is needed, and can still stop before it, or drives up to one that backs up.
    /// </summary>
    bool IsComing(Entity vehicle, float frameTime)
    {
        const float gap = 1; // metres
        const float soon = 0.4f; // seconds until the next check
        const float beside = 0.7f; // metres, since long vehicles swing out
        if (!surroundings.TryFind(vehicle, out var data))
            return false;
        var stopping = Reaction.StoppingDistance(0, data.Speed, frameTime);
        Span<BodyOnGround> places = stackalloc BodyOnGround[SteeredLine.PlacesOn(stopping + gap + soon * data.Speed)];
        SteeredLine.Ahead(surroundings.Graph, data, places);
        var isNear = false;
        for (var i = 0; i < places.Length; i++)
        {
            if (i * SteeredLine.Step < stopping && IsNeeded(places[i]))
                return false;
            isNear |= IsNeeded(places[i], beside) || IsBehindOthers(places[i]);
        }
        return isNear;
    }

    bool IsNeeded(in BodyOnGround body, float gap = 0) => IsOn(plan.Places, body, gap) || IsOn(NeededNext, body, gap);

    static bool IsOn(ReadOnlySpan<BodyOnGround> ground, in BodyOnGround body, float gap = 0)
    {
        foreach (ref readonly var place in ground)
            if (place.IsWithin(gap, body))
                return true;
        return false;
    }

    /// <summary>Whether a vehicle that drives up to one of the others would be where that one has to back up to.</summary>
    bool IsBehindOthers(in BodyOnGround body)
    {
        const float sameDirection = 0.7f; // cosine
        if (HasSucceeded)
            return false;
        foreach (var other in plan.Others)
            if (Vector3.Dot(other.End.Forward, body.Forward) > sameDirection && other.End.IsWithin(0, body))
                return true;
        return false;
    }

    /// <summary>
    /// Whether the car can drive on without touching another one. It heeds no other rule now. Vehicles that move count, too: the front of a
    /// bus that backs up for the car is in its way until the last moment.
    /// </summary>
    bool IsFreeAhead(in CarHashData car, float frameTime)
    {
        const float gap = 0.7f; // metres
        const float soon = 0.2f; // seconds until the next check
        var leastGap = MathF.Min(plan.Gap, 0.1f);
        var metres = Reaction.StoppingDistance(gap, car.Speed, frameTime) + soon * car.Speed;
        Span<BodyOnGround> places = stackalloc BodyOnGround[SteeredLine.PlacesOn(metres)];
        SteeredLine.Ahead(surroundings.Graph, car, places);
        foreach (var other in surroundings.Find(car.Position, metres + 15))
            if (other.Vehicle != car.Entity && places[^1].ComesTooCloseTo(other.Body, places[0], leastGap))
                return false;
        return true;
    }
}
