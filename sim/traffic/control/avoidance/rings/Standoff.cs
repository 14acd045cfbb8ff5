using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Gets one car out of a ring of waiting cars. The others back up as planned, and wait until it has passed.</summary>
sealed class Standoff(Surroundings surroundings, Entity car, RoomPlan plan, double begun)
{
    /// <summary>Seconds without any progress after which the car gives up.</summary>
    const double Patience = 6;

    /// <summary>Seconds until the next call, with room for slow frames.</summary>
    const float UntilNextCall = 0.5f;

    /// <summary>Seconds for which the car may wait for people.</summary>
    const double LongestWaitForPeople = 20;

    /// <summary>Metres that count as progress.</summary>
    const float Progress = 0.5f;

    readonly EntityManager entities = surroundings.Entities;

    /// <summary>Metres for which each of the others has backed up.</summary>
    readonly float[] backedUp = new float[plan.Others.Count];
    readonly double waitsForPeopleUntil = begun + LongestWaitForPeople;
    double lastProgress = begun;

    /// <summary>Metres for which the car has driven.</summary>
    float driven;

    internal bool HasSucceeded { get; private set; }

    internal Entity Car => car;
    internal IEnumerable<Entity> Others => plan.Others.Select(static other => other.Car);

    internal bool Concerns(Entity vehicle) => vehicle == car || plan.Others.Exists(other => other.Car == vehicle);

    /// <summary>Returns false when the ring is open, or the car has got no farther.</summary>
    internal bool Continue(TrafficAvoidanceEventPlaybackSystem.Singleton events, float now, float frameTime)
    {
        if (!surroundings.Cars.TryGetValue(car, out var data) || !surroundings.Graph.Exist(data.PathIndex))
            return false;
        var place = data.Position.Flat();
        var metres = Vector3.Distance(place, plan.Places[0].Position);
        if (metres > driven + Progress)
        {
            driven = metres;
            lastProgress = now;
        }
        if (now < waitsForPeopleUntil && entities.TryRead(car, out TrafficNpcObstacleComponent person) && person.HasObstacle)
            lastProgress = now;
        HasSucceeded = metres + Progress >= plan.FreeAfter;
        if (HasSucceeded || now - lastProgress > Patience)
            return false;
        for (var i = 0; i < plan.Others.Count; i++)
            MakeRoom(plan.Others[i], ref backedUp[i], events, now, frameTime);
        if (entities.Has<TrafficAvoidanceComponent>(car) && IsFreeAhead(data, frameTime))
            entities.Write<TrafficAvoidanceComponent>(car).GoesFirstUntil = now + UntilNextCall;
        return true;
    }

    void MakeRoom(
        in RoomPlan.BackingUp other,
        ref float backedUp,
        TrafficAvoidanceEventPlaybackSystem.Singleton events,
        float now,
        float frameTime)
    {
        if (!entities.IsEnabled<HasDriverTag>(other.Car))
            return;
        ref var avoidance = ref entities.Write<TrafficAvoidanceComponent>(other.Car);
        avoidance.LetsPass = car;
        avoidance.LetsPassUntil = now + UntilNextCall;
        var transform = entities.Read<LocalTransform>(other.Car);
        var metres = Vector3.Distance(transform.Position.Flat(), other.Start);
        if (metres > backedUp + Progress)
        {
            backedUp = metres;
            lastProgress = now;
        }
        var forwards = Vector3.Dot(other.Point - transform.Position, transform.Forward) > 0;
        if (metres > other.Metres - Progress || !CanBackUpNow(other.Car, avoidance.State, forwards, frameTime))
            return;
        avoidance.State = AvoidanceState.CyclicObstacleAvoidance;
        entities.Write<TrafficObstacleComponent>(other.Car).IgnoreType = IgnoreType.Avoidance;
        events.AddEvent(AvoidanceEvents.MakeRoom(
            other.Car,
            other.Point with { Y = transform.Position.Y },
            Vector3.Distance(other.Point.Flat(), other.Start) - other.Metres,
            forwards));
    }

    /// <summary>A car that has others close behind it waits until they have backed up, too.</summary>
    bool CanBackUpNow(Entity other, AvoidanceState state, bool forwards, float frameTime) =>
        state == AvoidanceState.Default
        && !entities.Has<TrafficCustomDestinationComponent>(other)
        && !entities.Read<TrafficStateComponent>(other).IsIdle
        && surroundings.FindInTheWay(other, forwards, frameTime) == Entity.Null;

    /// <summary>The car heeds no rules now, but it never drives into another one.</summary>
    bool IsFreeAhead(in CarHashData data, float frameTime)
    {
        const float gap = 0.7f; // metres
        var leastGap = MathF.Min(plan.Gap, 0.1f);
        const float braking = 7, soon = 0.2f; // metres per second squared, and seconds until the next check
        var metres = Reaction.StoppingDistance(gap, data.Speed, braking, frameTime) + soon * data.Speed;
        var places = SteeredLine.Ahead(surroundings.Graph, data, metres);
        foreach (var other in surroundings.FindStanding(data.Position, metres + 15))
            if (other.Vehicle != car && places[^1].ComesTooCloseTo(other.Body, places[0], leastGap))
                return false;
        return true;
    }
}
