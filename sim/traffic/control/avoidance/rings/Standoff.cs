using System.Runtime.InteropServices;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Gets one car out of a ring of waiting cars. The others back up as planned, and wait until this car has passed. Before they drive on,
/// they also let vehicles pass that already stand where they want to drive next. Vehicles that come later have to wait, or the others would
/// never get on.
/// </summary>
/// <remarks>PERF: when it has ended, the same object serves for the next one.</remarks>
sealed class Standoff(EntityManager entities)
{
    /// <summary>
    /// Seconds without any progress after which the attempt ends: while the car passes, and afterwards, while the others let vehicles pass.
    /// </summary>
    const double Patience = 6, PatienceAfterwards = 2;

    /// <summary>Seconds until the next call, with room for slow frames.</summary>
    const float UntilNextCall = 0.5f;

    /// <summary>Seconds for which the car may wait for people.</summary>
    const double LongestWaitForPeople = 20;

    /// <summary>Metres that count as progress.</summary>
    const float Progress = 0.5f;

    /// <summary>Metres around the car within which others have to wait for it.</summary>
    const float Reach = 35;

    /// <summary>The ground that the others need on their next metres.</summary>
    readonly List<BodyOnGround> neededNext = new(RoomPlan.MostBackingUp * SteeredLine.PlacesOn(RoomPlan.MetresAhead));
    ReadOnlySpan<BodyOnGround> NeededNext => CollectionsMarshal.AsSpan(neededNext);

    /// <summary>Metres for which each of the others has backed up.</summary>
    readonly float[] backedUp = new float[RoomPlan.MostBackingUp];
    Surroundings surroundings;
    double waitsForPeopleUntil, lastProgress;

    /// <summary>Where the vehicle that went last was at that time.</summary>
    Vector3 lastPlace;

    /// <summary>Metres for which the car has driven.</summary>
    float driven;

    /// <summary>Whether the car has passed.</summary>
    internal bool HasSucceeded { get; private set; }

    internal Entity Car { get; private set; }

    /// <summary>What the cars are to do. It has to be found before the standoff begins.</summary>
    internal RoomPlan Plan { get; } = new();

    internal void Begin(Surroundings surroundings, Entity car, double now)
    {
        this.surroundings = surroundings;
        Car = car;
        Plan.FindNeededByOthers(neededNext);
        Array.Clear(backedUp);
        waitsForPeopleUntil = now + LongestWaitForPeople;
        lastProgress = now;
        driven = 0;
        HasSucceeded = false;
    }

    internal bool Concerns(Entity vehicle) => vehicle == Car || Plan.BacksUp(vehicle);

    /// <summary>Returns false when the others can drive on, or the car has got no farther.</summary>
    internal bool Continue(float now, float frameTime)
    {
        var vehicles = surroundings.Find(Plan.Places[0].Position, Reach);
        var goes = HasSucceeded ? FindNext(vehicles) : Car;
        if (!surroundings.Cars.TryGetValue(goes, out var data) || !surroundings.Graph.Exist(data.PathIndex))
            return false;
        WatchProgress(data, now);
        if (now - lastProgress > (HasSucceeded ? PatienceAfterwards : Patience))
            return false;
        for (var i = 0; i < Plan.Others.Count; i++)
            MakeRoom(Plan.Others[i], goes, ref backedUp[i], now, frameTime);
        foreach (var (vehicle, body) in vehicles)
            if (vehicle != goes && vehicle != data.ObstacleEntity && !Concerns(vehicle) && !IsNeeded(body) && IsComing(vehicle, frameTime))
                surroundings.Rights.LetPass(vehicle, goes, now + UntilNextCall);
        if (IsFreeAhead(data, frameTime) && (HasSucceeded || !MeetsOthers(data)))
            surroundings.Rights.Go(goes, Closeness.Touching, now + UntilNextCall);
        else
            surroundings.Rights.Stop(goes);
        return true;
    }

    /// <summary>Finds a vehicle that already stands where the others want to drive next.</summary>
    Entity FindNext(List<(Entity Vehicle, BodyOnGround Body)> vehicles)
    {
        foreach (var (vehicle, body) in vehicles)
            if (!Concerns(vehicle) && IsOn(NeededNext, body))
                return vehicle;
        return Entity.Null;
    }

    void WatchProgress(in CarHashData data, float now)
    {
        // Its speed says nothing: the wheels of a car that pushes against another one may spin.
        var place = data.Position.Flat();
        var metres = Vector3.Distance(place, Plan.Places[0].Position);
        if (HasSucceeded ? Vector3.Distance(place, lastPlace) > Progress : metres > driven + Progress)
        {
            driven = metres;
            lastPlace = place;
            lastProgress = now;
        }
        if (now < waitsForPeopleUntil && entities.TryRead(data.Entity, out TrafficNpcObstacleComponent person) && person.HasObstacle)
            lastProgress = now;
        HasSucceeded |= metres + Progress >= Plan.FreeAfter && !data.HasState(State.BacksUp);
    }

    void MakeRoom(in RoomPlan.BackingUp other, Entity goes, ref float backedUp, float now, float frameTime)
    {
        if (!entities.IsEnabled<HasDriverTag>(other.Car))
            return;
        surroundings.Rights.LetPass(other.Car, goes, now + UntilNextCall);
        var transform = entities.Read<LocalTransform>(other.Car);
        var metres = Vector3.Distance(transform.Position.Flat(), other.Start);
        if (metres > backedUp + Progress)
        {
            backedUp = metres;
            lastProgress = now;
        }
        var forwards = Vector3.Dot(other.Point - transform.Position, transform.Forward) > 0;
        if (metres > other.Metres - Progress || !CanBackUpNow(other.Car, forwards, frameTime))
            return;
        var move = AvoidanceEvents.MakeRoom(
            other.Car,
            other.Point with { Y = transform.Position.Y },
            Vector3.Distance(other.Point.Flat(), other.Start) - other.Metres,
            forwards);
        BackUp.Begin(entities, move, BackUpReason.LetsOthersPass);
    }

    /// <summary>A car that has others close behind it waits until they have backed up, too.</summary>
    bool CanBackUpNow(Entity other, bool forwards, float frameTime)
    {
        var state = entities.Read<TrafficAvoidanceComponent>(other).State;
        return (state == AvoidanceState.Default && !entities.Has<TrafficCustomDestinationComponent>(other)
                || Plan.MayTouch && state != AvoidanceState.CyclicObstacleAvoidance)
            && !entities.Read<TrafficStateComponent>(other).IsIdle
            && surroundings.FindInTheWay(other, forwards, Reaction.LongestStop(BodyOnGround.Gap, speed: 0, frameTime)) == Entity.Null;
    }

    bool IsNeeded(in BodyOnGround body, float gap = 0) => IsOn(Plan.Places, body, gap) || IsOn(NeededNext, body, gap);

    /// <summary>Whether a vehicle that drives up to one of the others would be where that one has to back up to.</summary>
    bool IsBehindOthers(in BodyOnGround body)
    {
        const float sameDirection = 0.7f; // cosine
        if (HasSucceeded)
            return false;
        foreach (var other in Plan.Others)
            if (Vector3.Dot(other.End.Forward, body.Forward) > sameDirection && other.End.IsWithin(0, body))
                return true;
        return false;
    }

    static bool IsOn(ReadOnlySpan<BodyOnGround> ground, in BodyOnGround body, float gap = 0)
    {
        foreach (ref readonly var place in ground)
            if (place.IsWithin(gap, body))
                return true;
        return false;
    }

    /// <summary>
    /// Whether a vehicle is about to drive onto ground that is needed, and can still stop before it, or drives up to one that backs up.
    /// </summary>
    bool IsComing(Entity vehicle, float frameTime)
    {
        const float gap = 1, soon = 0.4f; // metres, and seconds until the next check
        const float beside = 0.7f; // metres, since long vehicles swing out
        if (!surroundings.Cars.TryGetValue(vehicle, out var data) || !surroundings.Graph.Exist(data.PathIndex))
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

    /// <summary>
    /// Whether somebody has come onto the ground that the car needs since it set out, for example out of a parking place. The car then
    /// waits for him as usual. If it drove up to him, neither could go on.
    /// </summary>
    bool MeetsOthers(in CarHashData data)
    {
        Span<BodyOnGround> places = stackalloc BodyOnGround[SteeredLine.PlacesOn(Plan.FreeAfter - driven)];
        SteeredLine.Ahead(surroundings.Graph, data, places);
        var leastGap = MathF.Min(Plan.Gap, 0);
        foreach (var (vehicle, body) in surroundings.FindStanding(data.Position, Reach))
            if (!Concerns(vehicle))
                foreach (ref readonly var place in places[1..])
                    if (place.ComesTooCloseTo(body, places[0], leastGap))
                        return true;
        return false;
    }

    /// <summary>
    /// Whether the car can drive on without touching another one. It heeds no other rule now. Vehicles that move count, too: the front of a
    /// bus that backs up for the car is in its way until the last moment.
    /// </summary>
    bool IsFreeAhead(in CarHashData data, float frameTime)
    {
        const float gap = 0.7f, soon = 0.2f; // metres, and seconds until the next check
        var vehicle = data.Entity;
        var leastGap = MathF.Min(Plan.Gap, 0.1f);
        var metres = Reaction.StoppingDistance(gap, data.Speed, frameTime) + soon * data.Speed;
        Span<BodyOnGround> places = stackalloc BodyOnGround[SteeredLine.PlacesOn(metres)];
        SteeredLine.Ahead(surroundings.Graph, data, places);
        foreach (var other in surroundings.Find(data.Position, metres + 15))
            if (other.Vehicle != vehicle && places[^1].ComesTooCloseTo(other.Body, places[0], leastGap))
                return false;
        return true;
    }
}
