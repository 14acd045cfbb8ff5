using System.Runtime.InteropServices;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Cars wait for each other in a ring, directly or through others. One car drives on, and whoever stands in its way backs up for it. All
/// hold to this until the car has passed or gives up.
/// </summary>
/// <remarks>A ring is known by its car with the lowest entity number.</remarks>
sealed class OpenRings(EntityWorld world, double after) : Remedy(world, after, checksEvery: 0.2)
{
    const int LongestRing = 40;

    /// <summary>Metres per second below which a car stands.</summary>
    const float Stands = 0.3f;

    /// <summary>Seconds after which cars of a ring that can't be opened otherwise pass each other although they touch.</summary>
    const float SecondsUntilCarsTouch = 15;

    /// <summary>Seconds for which it counts what a car has done in a ring, and for whom it has waited.</summary>
    const float SecondsRemembered = 60, SecondsOfWaiting = 1;

    /// <summary>Metres that are added to a plan's cost for each vain try of its car. Others should have their turn.</summary>
    const float MetresPerVainTry = 12;

    /// <summary>
    /// Metres that are added to a plan's cost if a car has to back up that has just done so. They grow with the square of how often it has:
    /// a bus in a bend would otherwise back up for one car after the other, since it always has to move least.
    /// </summary>
    const float MetresForSecondTime = 24;

    /// <summary>Metres that are taken off a plan's cost if the player's truck goes first.</summary>
    const float PriorityOfGuests = 1000;

    /// <summary>For each so many cars, there is an object for a standoff before any ring needs it.</summary>
    const int CarsPerStandoff = 200;

    /// <summary>After more tries, a car doesn't get still more room.</summary>
    const int MostVainTries = 3;

    /// <param name="VainTries">How often the car was to go and got no farther.</param>
    record struct Past(int VainTries, int TimesBackedUp, float Time);

    readonly Query drivenCars = world.Entities.Query()
        .All<TrafficTag, HasDriverTag, BoundsComponent>()
        .All<TrafficObstacleComponent, TrafficAvoidanceComponent>();
    readonly Query guests = world.Entities.Query().All<TrafficGuestComponent>();
    readonly List<(Entity Vehicle, BodyOnGround Body)> found = new(capacity: 128);
    readonly List<Standoff> standoffs = [];

    /// <summary>
    /// Standoffs that can still begin. PERF: they and all lists here exist from the start, so that a jam leaves no work to the garbage
    /// collector.
    /// </summary>
    readonly Stack<Standoff> spare = new(Enumerable.Range(0, 4).Select(_ => new Standoff(world.Entities)));

    readonly WideBends bends = new(world.Entities);

    /// <summary>What cars have done in rings a short time ago.</summary>
    readonly Dictionary<Entity, Past> pasts = new(capacity: 64);

    /// <summary>
    /// For whom each standing car has waited last, and when. Cars that give way to each other may change their minds in every frame, and
    /// yet none of them gets away.
    /// </summary>
    readonly Dictionary<Entity, (Entity Vehicle, float Time)> waitedFor = [];
    readonly HashSet<Entity> followed = [];
    readonly List<CarHashData> ring = new(LongestRing);

    /// <summary>PERF: whether a ring was examined in this check. That takes long, so the next one has to wait for the next check.</summary>
    bool hasTried;

    Surroundings surroundings;

    /// <summary>Cars that touch try to drive on now and then, and yet the ring stays the same.</summary>
    protected override double LongestPause => 4;

    /// <summary>In this time, most rings open because one car notices that the others wait for it.</summary>
    protected override double TriesAgainAfter => 0.3;

    protected override void Find(double time)
    {
        var now = (float)time;
        var frameTime = World.Time.DeltaTime;
        var traffic = Entities.Singleton<TrafficObstacleSystem.Singleton>();
        surroundings = new Surroundings(
            Entities,
            Entities.Singleton<PathGraphSystem.Singleton>(),
            traffic.CarHashMap,
            traffic.RightsToGo,
            guests,
            World.Host is { } host ? PhysicsWorld.Of(host) : null,
            found);
        PrepareStandoffs();
        ContinueStandoffs(now, frameTime);
        KeepBendsFree(now, frameTime);
        FindRings(time);
    }

    /// <summary>PERF: the more cars there are, the more rings open at the same time.</summary>
    void PrepareStandoffs()
    {
        for (var count = standoffs.Count + spare.Count; count < surroundings.Cars.Count / CarsPerStandoff; count++)
            spare.Push(new Standoff(Entities));
    }

    void KeepBendsFree(float now, float frameTime)
    {
        foreach (var chunk in drivenCars)
        {
            var bounds = chunk.Read<BoundsComponent>();
            foreach (var i in chunk)
                if (WideBends.IsLong(bounds[i]) && !IsBusy(chunk.Entities[i]))
                    bends.KeepFreeFor(chunk.Entities[i], surroundings, now, frameTime);
        }
    }

    void ContinueStandoffs(float now, float frameTime)
    {
        for (var i = standoffs.Count - 1; i >= 0; i--)
        {
            if (standoffs[i].Continue(now, frameTime))
                continue;
            var ended = standoffs[i];
            Remember(ended, now);
            standoffs.RemoveAt(i);
            if (ended.HasSucceeded)
                LetOthersGo(ended, now);
            spare.Push(ended);
        }
        foreach (var (car, past) in pasts)
            if (now - past.Time > SecondsRemembered)
                pasts.Remove(car);
        foreach (var (car, last) in waitedFor)
            if (now - last.Time > SecondsOfWaiting)
                waitedFor.Remove(car);
    }

    /// <summary>When the car has passed, one of those who have backed up for it goes before all who come now.</summary>
    void LetOthersGo(Standoff ended, float now)
    {
        var next = TakeSpare();
        foreach (var other in ended.Plan.Others)
            if (surroundings.Cars.TryGetValue(other.Car, out var car)
                && surroundings.Graph.Exist(car.PathIndex)
                && !IsBusy(other.Car)
                && next.Plan.FindFor(surroundings, car, vainTries: 0, mayTouch: false)
                && next.Plan.Others.Count == 0)
            {
                Begin(next, other.Car, now);
                return;
            }
        spare.Push(next);
    }

    Standoff TakeSpare() => spare.TryPop(out var standoff) ? standoff : new Standoff(Entities);

    /// <summary>
    /// If a car that was to go first has to back up now, it no longer goes first. Otherwise it would do both in turn, and drive to and fro.
    /// </summary>
    void Begin(Standoff standoff, Entity car, float now)
    {
        for (var i = standoffs.Count - 1; i >= 0; i--)
            if (standoff.Plan.BacksUp(standoffs[i].Car))
            {
                surroundings.Rights.Stop(standoffs[i].Car);
                spare.Push(standoffs[i]);
                standoffs.RemoveAt(i);
            }
        standoff.Begin(surroundings, car, now);
        standoffs.Add(standoff);
    }

    /// <summary>Whether the car already takes part in a standoff.</summary>
    bool IsBusy(Entity car)
    {
        foreach (var standoff in standoffs)
            if (standoff.Concerns(car))
                return true;
        return false;
    }

    void Remember(Standoff standoff, float now)
    {
        var past = PastOf(standoff.Car);
        var vainTries = standoff.HasSucceeded ? 0 : Math.Min(past.VainTries + 1, MostVainTries);
        pasts[standoff.Car] = past with { VainTries = vainTries, Time = now };
        foreach (var other in standoff.Plan.Others)
            pasts[other.Car] = PastOf(other.Car) with { TimesBackedUp = PastOf(other.Car).TimesBackedUp + 1, Time = now };
    }

    Past PastOf(Entity car) => pasts.GetValueOrDefault(car);

    void FindRings(double now)
    {
        hasTried = false;
        var config = Entities.Singleton<TrafficAvoidanceConfigReference>().Config;
        if (!config.ResolveCyclicObstacle)
            return;
        followed.Clear();
        foreach (var chunk in drivenCars)
            foreach (var i in chunk)
                if (FindRing(chunk.Entities[i], config.CountSeenObstacles, (float)now))
                    Note(LowestInRing(), now);
    }

    /// <summary>
    /// Follows the cars that wait for each other until it comes to one that doesn't wait, or was there before. Returns whether they wait in
    /// a ring, which it leaves in <see cref="ring"/>.
    /// </summary>
    bool FindRing(Entity first, bool countSeen, float now)
    {
        ring.Clear();
        var next = first;
        while (surroundings.Cars.TryGetValue(next, out var car) && MathF.Abs(car.Speed) < Stands && followed.Add(next))
        {
            ring.Add(car);
            next = ObstacleOf(car, countSeen, now);
        }
        // PERF: FindIndex would create an object for each car that stands.
        var start = ring.Count - 1;
        while (start >= 0 && ring[start].Entity != next)
            start--;
        if (start == -1 || ring.Count - start > LongestRing)
            return false;
        ring.RemoveRange(0, start);
        return true;
    }

    Entity LowestInRing()
    {
        var lowest = ring[0].Entity;
        foreach (ref readonly var car in CollectionsMarshal.AsSpan(ring))
            if (car.Entity.Index < lowest.Index)
                lowest = car.Entity;
        return lowest;
    }

    internal override bool HasLasted(in Trouble trouble, double now) => !hasTried && base.HasLasted(trouble, now);

    protected override bool Help(Entity first, in Trouble trouble)
    {
        followed.Clear();
        var now = (float)trouble.Seen;
        if (!FindRing(first, Entities.Singleton<TrafficAvoidanceConfigReference>().Config.CountSeenObstacles, now) || HasBusyCar())
            return false;
        if (trouble.Since == trouble.Seen)
            SeparatePair(now);
        else
            Open(now, mayTouch: now - trouble.Begun > SecondsUntilCarsTouch);
        return false;
    }

    /// <summary>
    /// Of two cars that only wait for each other, the one farther from the end of its path backs up at once, or the other one if the first
    /// has no room. All plans are compared, as in other rings, if one of them has just backed up for somebody, or backs out of its parking
    /// place: it can return there.
    /// </summary>
    void SeparatePair(float now)
    {
        if (ring is not [var near, var far]
            || near.PathIndex == far.PathIndex
            || !CanGo(near)
            || !CanGo(far)
            || ((near.States | far.States) & (State.IsGuest | State.BacksUp)) != 0
            || PastOf(near.Entity).TimesBackedUp + PastOf(far.Entity).TimesBackedUp > 0)
            return;
        hasTried = true;
        if (near.DistanceToEnd > far.DistanceToEnd)
            (near, far) = (far, near);
        var standoff = TakeSpare();
        if (standoff.Plan.FindForPair(surroundings, near, far))
            Begin(standoff, near.Entity, now);
        else if (standoff.Plan.FindForPair(surroundings, far, near))
            Begin(standoff, far.Entity, now);
        else
            spare.Push(standoff);
    }

    bool CanGo(in CarHashData car) =>
        surroundings.Graph.Exist(car.PathIndex)
        && !(Entities.TryRead(car.Entity, out TrafficStateComponent state) && state.HasIdleState(~TrafficIdleState.Collided));

    bool HasBusyCar()
    {
        foreach (ref readonly var car in CollectionsMarshal.AsSpan(ring))
            if (IsBusy(car.Entity))
                return true;
        return false;
    }

    /// <summary>Lets the car go for which the others have to do least.</summary>
    void Open(float now, bool mayTouch)
    {
        hasTried = true;
        Standoff? best = null;
        var goes = Entity.Null;
        var least = float.MaxValue;
        var tried = TakeSpare();
        foreach (var car in ring)
        {
            if (!CanGo(car))
                continue;
            var isGuest = Entities.Has<TrafficGuestComponent>(car.Entity);
            var vainTries = PastOf(car.Entity).VainTries;
            var plan = tried.Plan;
            var isFound = isGuest
                ? plan.FindForGuest(surroundings, car, surroundings.VehicleOf(car.ObstacleEntity), vainTries)
                : plan.FindFor(surroundings, car, vainTries, mayTouch);
            if (!isFound)
                continue;
            var cost = isGuest ? -PriorityOfGuests : vainTries * MetresPerVainTry - plan.Metres / 10;
            foreach (var other in plan.Others)
                cost += other.Metres + MetresForSecondTime * MathF.Pow(PastOf(other.Car).TimesBackedUp, 2);
            if (cost >= least)
                continue;
            least = cost;
            (best, tried) = (tried, best ?? TakeSpare());
            goes = car.Entity;
        }
        spare.Push(tried);
        if (best is not null)
            Begin(best, goes, now);
    }

    Entity ObstacleOf(in CarHashData car, bool countSeen, float now)
    {
        var obstacle = countSeen || SeesHalfwayOut(car) ? car.CurrentObstacleEntity : car.ObstacleEntity;
        if (obstacle != Entity.Null)
            waitedFor[car.Entity] = (surroundings.VehicleOf(obstacle), now);
        return waitedFor.GetValueOrDefault(car.Entity).Vehicle;
    }

    /// <summary>
    /// Whether an obstacle counts that only the car's casts have found. It does if one of the two is backing out of a parking place: it
    /// stands across the other one's lane, where the road graph doesn't show it.
    /// </summary>
    bool SeesHalfwayOut(in CarHashData car) =>
        surroundings.Cars.TryGetValue(car.RayObstacleEntity, out var seen)
        && (BackingOut.IsHalfwayOut(surroundings.Graph, seen) || BackingOut.IsHalfwayOut(surroundings.Graph, car));
}
