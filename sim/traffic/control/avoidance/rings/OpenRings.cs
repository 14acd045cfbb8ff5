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

    /// <summary>More standoffs than this are rare at the same time.</summary>
    const int UsualStandoffs = 16;

    /// <summary>Seconds after which cars of a ring that can't be opened otherwise pass each other although they touch.</summary>
    const float SecondsUntilCarsTouch = 15;

    /// <summary>Seconds for which it counts that a car has backed up.</summary>
    const float SecondsRemembered = 60;

    /// <summary>Seconds for which it counts for whom a car has waited.</summary>
    const float SecondsOfWaiting = 1;

    /// <summary>
    /// Metres that are added to a plan's cost if a car has to back up that has just done so. They grow with the square of how often it has:
    /// a bus in a bend would otherwise back up for one car after the other, since it always has to move least.
    /// </summary>
    const float MetresForSecondTime = 24;

    readonly Query drivenCars = world.Entities.Query()
        .All<TrafficTag, HasDriverTag, BoundsComponent>()
        .All<TrafficObstacleComponent, TrafficAvoidanceComponent>();
    readonly Query guests = world.Entities.Query().All<TrafficGuestComponent>();
    readonly List<(Entity Vehicle, BodyOnGround Body)> found = new(capacity: 128);
    readonly List<Standoff> standoffs = [];

    /// <summary>
    /// PERF: standoffs that have ended, to be used again. The first ones exist from the start, since a sudden jam would leave their memory
    /// to the garbage collector.
    /// </summary>
    readonly Stack<Standoff> ended = new(Enumerable.Range(0, UsualStandoffs).Select(static _ => new Standoff()));
    readonly WideBends bends = new(world.Entities);

    /// <summary>How often cars have backed up for others a short time ago, and when they did so last.</summary>
    readonly Dictionary<Entity, (int Times, float Last)> backedUp = [];

    /// <summary>
    /// For whom each standing car has waited last, and when. Cars that give way to each other may change their minds in every frame, and
    /// yet none of them gets away.
    /// </summary>
    readonly Dictionary<Entity, (Entity Vehicle, float Time)> waitedFor = [];
    readonly HashSet<Entity> followed = [];
    readonly List<CarHashData> ring = new(LongestRing);

    /// <summary>PERF: whether a ring was examined in this check. That takes long, so the next one has to wait for the next check.</summary>
    bool hasTried;

    /// <summary>The best plan so far. PERF: all rings use the same two plans.</summary>
    RoomPlan plan = new();

    /// <summary>The plan that is compared with the best one.</summary>
    RoomPlan tried = new();
    Surroundings surroundings;
    TrafficAvoidanceConfig config = new();

    /// <summary>Cars that touch try to drive on now and then, and yet the ring stays the same.</summary>
    protected override double LongestPause => 4;

    /// <summary>In this time, most rings open because one car notices that the others wait for it.</summary>
    protected override double TriesAgainAfter => 0.3;

    protected override void Find(double time)
    {
        var now = (float)time;
        var traffic = Entities.Singleton<TrafficObstacleSystem.Singleton>();
        surroundings = new Surroundings(
            Entities,
            Entities.Singleton<PathGraphSystem.Singleton>(),
            traffic.CarHashMap,
            traffic.RightsToGo,
            guests,
            World.Host is { } host ? PhysicsWorld.Of(host) : null,
            found);
        ForgetOld(now);
        ContinueStandoffs(now);
        KeepBendsFree(now);
        hasTried = false;
        config = Entities.Singleton<TrafficAvoidanceConfigReference>().Config;
        if (config.ResolveCyclicObstacle)
            FindRings(time);
    }

    void ContinueStandoffs(float now)
    {
        var i = 0;
        while (i < standoffs.Count)
            if (standoffs[i].Continue(now, World.Time.DeltaTime))
                i++;
            else
                End(i);
    }

    void End(int standoff)
    {
        ended.Push(standoffs[standoff]);
        standoffs.RemoveAt(standoff);
    }

    void ForgetOld(float now)
    {
        foreach (var (car, last) in backedUp)
            if (now - last.Last > SecondsRemembered)
                backedUp.Remove(car);
        foreach (var (car, last) in waitedFor)
            if (now - last.Time > SecondsOfWaiting)
                waitedFor.Remove(car);
    }

    void KeepBendsFree(float now)
    {
        foreach (var chunk in drivenCars)
        {
            var bounds = chunk.Read<BoundsComponent>();
            foreach (var i in chunk)
                if (WideBends.IsLong(bounds[i]) && !IsBusy(chunk.Entities[i]))
                    bends.KeepFreeFor(chunk.Entities[i], surroundings, now, World.Time.DeltaTime);
        }
    }

    /// <summary>Whether the car already takes part in a standoff.</summary>
    bool IsBusy(Entity car)
    {
        foreach (var standoff in standoffs)
            if (standoff.Concerns(car))
                return true;
        return false;
    }

    void FindRings(double now)
    {
        followed.Clear();
        foreach (var chunk in drivenCars)
            foreach (var i in chunk)
                if (FindRing(chunk.Entities[i], (float)now))
                    Note(LowestInRing(), now);
    }

    /// <summary>
    /// Follows the cars that wait for each other until it comes to one that doesn't wait, or was there before. Returns whether they wait in
    /// a ring, which it leaves in <see cref="ring"/>.
    /// </summary>
    bool FindRing(Entity first, float now)
    {
        ring.Clear();
        var next = first;
        while (surroundings.Cars.TryGetValue(next, out var car) && car.Stands && followed.Add(next))
        {
            ring.Add(car);
            next = ObstacleOf(car, now);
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

    Entity ObstacleOf(in CarHashData car, float now)
    {
        var obstacle = config.CountSeenObstacles || SeesHalfwayOut(car) ? car.CurrentObstacleEntity : car.ObstacleEntity;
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
        if (!FindRing(first, (float)trouble.Seen) || HasBusyCar())
            return false;
        var isNew = trouble.Since == trouble.Seen;
        if (isNew && !IsPair())
            return false;
        hasTried = true;
        if (isNew ? FindPlanForPair(ring[0], ring[1]) : FindBestPlan(mayTouch: false) || LastsLong(trouble) && FindBestPlan(mayTouch: true))
            BeginPlan((float)trouble.Seen);
        return false;
    }

    static bool LastsLong(in Trouble trouble) => trouble.Seen - trouble.Begun > SecondsUntilCarsTouch;

    bool HasBusyCar()
    {
        foreach (ref readonly var car in CollectionsMarshal.AsSpan(ring))
            if (IsBusy(car.Entity))
                return true;
        return false;
    }

    /// <summary>
    /// Whether two cars only wait for each other. All plans are compared, as in other rings, if one of them has just backed up for
    /// somebody, or backs out of its parking place: it can return there.
    /// </summary>
    bool IsPair() =>
        ring is [var one, var other] && one.PathIndex != other.PathIndex && CanDoEither(one) && CanDoEither(other);

    /// <summary>Whether the car can as well go as back up.</summary>
    bool CanDoEither(in CarHashData car) =>
        CanGo(car) && !car.HasState(State.IsGuest) && !car.HasState(State.BacksUp) && !backedUp.ContainsKey(car.Entity);

    /// <summary>The car farther from the end of its path backs up, or the other one if the first has no room.</summary>
    bool FindPlanForPair(in CarHashData one, in CarHashData other) => one.DistanceToEnd <= other.DistanceToEnd
        ? plan.FindForPair(surroundings, one, other) || plan.FindForPair(surroundings, other, one)
        : plan.FindForPair(surroundings, other, one) || plan.FindForPair(surroundings, one, other);

    /// <summary>Finds the plan by which the others have to do least. Returns false if nobody can get away.</summary>
    bool FindBestPlan(bool mayTouch)
    {
        var least = float.MaxValue;
        foreach (var car in ring)
        {
            if (!CanGo(car) || !TryPlanFor(car, mayTouch))
                continue;
            var cost = CostOf(tried);
            if (cost >= least)
                continue;
            least = cost;
            (plan, tried) = (tried, plan);
        }
        return least < float.MaxValue;
    }

    bool CanGo(in CarHashData car) =>
        surroundings.Graph.Exist(car.PathIndex)
        && !(Entities.TryRead(car.Entity, out TrafficStateComponent state) && state.HasIdleState(~TrafficIdleState.Collided));

    bool TryPlanFor(in CarHashData car, bool mayTouch) => Entities.Has<TrafficGuestComponent>(car.Entity)
        ? tried.FindForGuest(surroundings, car, surroundings.VehicleOf(car.ObstacleEntity))
        : tried.FindFor(surroundings, car, mayTouch);

    /// <summary>The player's truck goes first, whatever the others have to do.</summary>
    float CostOf(RoomPlan plan)
    {
        if (Entities.Has<TrafficGuestComponent>(plan.Car))
            return -1;
        var cost = 0f;
        foreach (var other in plan.Others)
            cost += other.Metres + MetresForSecondTime * MathF.Pow(backedUp.GetValueOrDefault(other.Car).Times, 2);
        return cost;
    }

    /// <summary>
    /// If a car that was to go first has to back up now, it no longer goes first. Otherwise it would do both in turn, and drive to and fro.
    /// </summary>
    void BeginPlan(float now)
    {
        for (var i = standoffs.Count - 1; i >= 0; i--)
            if (plan.BacksUp(standoffs[i].Car))
            {
                surroundings.Rights.Stop(standoffs[i].Car);
                End(i);
            }
        foreach (var other in plan.Others)
            backedUp[other.Car] = (backedUp.GetValueOrDefault(other.Car).Times + 1, now);
        var standoff = ended.TryPop(out var last) ? last : new Standoff();
        standoff.Begin(surroundings, ref plan, now);
        standoffs.Add(standoff);
    }
}
