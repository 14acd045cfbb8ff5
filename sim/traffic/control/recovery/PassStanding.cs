using Streethaul.Engine;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// A person, or a vehicle that was left there, such as the player's truck, stands in a lane although the road ahead is free. Cars drive
/// round them. A vehicle that waits at a light or in a queue isn't passed.
/// </summary>
sealed class PassStanding(EntityWorld world, double after) : Remedy(world, after)
{
    /// <summary>Metres that a car needs to swing out. Cars stop closer than that to people, but not to vehicles on their path.</summary>
    const float RoomToSwingOut = 7;

    /// <summary>Metres that a car needs to turn back into its own lane.</summary>
    const float RoomToTurn = 4;

    /// <summary>Metres by which somebody has to move to count as driving or walking on.</summary>
    const float Moved = 1;

    /// <param name="Blocked">The part of its lane that the car can't use.</param>
    readonly record struct Waiting(Entity Car, StandingObstacle Ahead, PassingLineFinder.Blocked Blocked);

    readonly OncomingLanes oncoming = new();
    readonly List<Waiting> waiting = [];
    readonly List<Pass> passes = [];

    /// <summary>Cars that couldn't swing out from where they stood.</summary>
    readonly HashSet<Entity> tooClose = [];
    readonly Query cars = world.Entities.Query()
        .All<TrafficTag, HasDriverTag, TrafficAvoidanceComponent>()
        .All<TrafficObstacleComponent, TrafficPathComponent, TrafficDestinationComponent, SpeedComponent>()
        .All<LocalTransform, BoundsComponent, TrafficLightDataComponent>()
        .Off<TrafficIdleTag>()
        .None<TrafficCustomDestinationComponent, TrafficPlayerControlTag, TrafficCustomMovementTag>()
        .None<TrailerEntityTag>()
        .Absent<TrainTag>();

    PathGraphSystem.Singleton Graph => Entities.Singleton<PathGraphSystem.Singleton>();
    CarHashMap Map => Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;

    MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? People =>
        Entities.TryGetSingleton(out NpcHashMapSystem.Singleton found) ? found.NpcMultiHashMap : null;

    /// <summary>Cars at a red light can't tell whether he only waits, too, and the next car needs some time to come up to him.</summary>
    protected override double LongestPause => 60;

    internal override void Continue()
    {
        for (var i = passes.Count - 1; i >= 0; i--)
            if (!passes[i].Continue(Entities, World.Time))
            {
                passes[i].End(Entities);
                if (passes[i].IsTooClose)
                    tooClose.Add(passes[i].Car);
                passes.RemoveAt(i);
            }
    }

    protected override void Find(double now)
    {
        waiting.Clear();
        if (tooClose.Count > 0)
            tooClose.RemoveWhere(car => !Entities.Exists(car));
        // There, cars drive round what they see by themselves.
        if (World.Find<TrafficAdvancedAvoidanceSystem>() is not null)
            return;
        oncoming.ForgetOld(now);
        FindWaiting(now);
    }

    void FindWaiting(double now)
    {
        var obstacles = new StandingObstacles(Entities, Graph, Map, People);
        foreach (var chunk in cars)
        {
            var speeds = chunk.Read<SpeedComponent>();
            var reasons = new ReasonsToStand(chunk);
            foreach (var i in chunk)
                if (speeds[i].Stands
                    && obstacles.FindAhead(chunk, i, reasons[i]) is { } ahead
                    && StandsInFreeRoad(chunk.Entities[i], ahead, obstacles, out var blocked))
                {
                    waiting.Add(new Waiting(chunk.Entities[i], ahead, blocked));
                    Note(ahead.Who, now, place: ahead.Position);
                }
        }
    }

    /// <summary>
    /// Nothing may block the car's own lane: if only the other one is blocked, to which the car was changing, or if somebody stands on the
    /// pavement, to which it points since it was pushed.
    /// </summary>
    bool StandsInFreeRoad(Entity car, in StandingObstacle ahead, in StandingObstacles obstacles, out PassingLineFinder.Blocked blocked) =>
        FinderOf(car, ahead, back: 0).FindBlocked(out blocked)
            ? !obstacles.MayWait(car, ahead, blocked)
            : blocked.IsNothing && (ahead.IsPerson || IsChangingLanes(car));

    protected override bool IsBetter(in Trouble before, in Trouble now) => Vector3.Distance(before.Place, now.Place) > Moved;

    /// <summary>He stays in trouble until he leaves, so that the next cars needn't wait for as long.</summary>
    protected override bool Help(Entity who, in Trouble trouble)
    {
        foreach (var (car, ahead, blocked) in waiting)
            if (ahead.Who == who)
                TryToPass(car, ahead, blocked);
        return false;
    }

    void TryToPass(Entity car, in StandingObstacle ahead, PassingLineFinder.Blocked blocked)
    {
        var back = !ahead.IsClose && !tooClose.Contains(car) ? 0
            : blocked.IsNothing ? RoomToTurn
            : MathF.Max(0, RoomToSwingOut - blocked.First);
        if ((back == 0 || new QueueBehind(Entities).MakeRoom(car, back))
            && FinderOf(car, ahead, back).FindLine(blocked.After(back)) is { } line
            && TryToClaim(car, line, out var claim))
            Begin(car, line, claim, back);
    }

    bool IsChangingLanes(Entity car) => Entities.IsEnabled<TrafficChangingLaneEventTag>(car);

    /// <param name="claim">The entity that keeps another lane free. Null if the line doesn't use one.</param>
    /// <param name="back">Metres by which the car backs up first.</param>
    void Begin(Entity car, PassingLine line, Entity claim, float back)
    {
        tooClose.Remove(car);
        // A car that was changing lanes would steer for the other lane meanwhile.
        if (IsChangingLanes(car))
            Entities.SetEnabled<TrafficChangingLaneEventTag>(car, false);
        if (back > 0)
            new QueueBehind(Entities).BackUp(car, back);
        else
            Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>().AddEvent(AvoidanceEvents.Past(car, line.End));
        passes.Add(new Pass(car, claim, line, World.Time.ElapsedTime) { BacksUp = back > 0 });
    }

    /// <param name="back">Metres by which the car backs up first.</param>
    PassingLineFinder FinderOf(Entity car, in StandingObstacle ahead, float back)
    {
        var path = Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        return new PassingLineFinder
        {
            Graph = Graph,
            Oncoming = oncoming,
            Ground = new FreeGround(Entities),
            Car = car,
            Extents = Entities.Read<BoundsComponent>(car).Extents,
            Road = new RoadAhead(Graph, path, PathAfter(path, car), new QueueBehind(Entities).Behind(car, back)),
            PassesPeople = ahead.IsPerson,
            People = People,
            Physics = World.Host is { } host ? PhysicsWorld.Of(host) : null,
        };
    }

    /// <summary>Returns the path that the car has chosen as its next, or else the one that leads straight on, or else any turn.</summary>
    int PathAfter(int path, Entity car)
    {
        if (Entities.IsEnabled<TrafficFixedRouteTag>(car))
            return RouteAhead.LaneAfterNode(Entities, car);
        var chosen = Entities.Read<TrafficDestinationComponent>(car).NextGlobalPathIndex;
        if (Graph.Exist(chosen))
            return chosen;
        var turn = -1;
        foreach (var next in Graph.GetConnectedPaths(path))
            if (Graph.IsAvailable(next, Entities.Read<TrafficTypeComponent>(car)))
            {
                if (Graph.GetPathData(next).PathRoadType == PathRoadType.StraightRoad)
                    return next;
                turn = next;
            }
        return turn;
    }

    /// <summary>Returns false if the line leads over another lane that isn't free.</summary>
    /// <param name="claim">The entity that keeps the other lane free. Null if the line doesn't use one.</param>
    bool TryToClaim(Entity car, PassingLine line, out Entity claim)
    {
        claim = Entity.Null;
        if (line.Borrowed == -1)
            return true;
        var lane = new BorrowedLane(Entities, Graph, Map, line);
        if (!lane.IsFreeFor(car))
            return false;
        claim = lane.Claim(car);
        return true;
    }
}
