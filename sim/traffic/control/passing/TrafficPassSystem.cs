using Streethaul.Engine;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Steers cars past vehicles that were abandoned in the street, such as the player's truck, and past people who don't leave the street. A
/// vehicle that waits at a light or in a queue isn't passed.
/// </summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
[RunsAfter<TrafficCustomDestinationSystem>]
public sealed class TrafficPassSystem : EntitySystem
{
    /// <summary>Metres that a car needs to swing out. Cars stop closer than that to people, but not to vehicles on their path.</summary>
    const float RoomToSwingOut = 7;

    readonly AbandonedVehicles abandoned = new();
    readonly OncomingLanes oncoming = new();
    readonly List<(Entity Car, StandingObstacle Ahead)> waiting = [];
    readonly List<Pass> passes = [];
    IntervalTimer checks = new(seconds: 0.5);
    Query cars = null!;

    PathGraphSystem.Singleton Graph => Entities.Singleton<PathGraphSystem.Singleton>();
    CarHashMap Map => Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;

    MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? People =>
        Entities.TryGetSingleton(out NpcHashMapSystem.Singleton found) ? found.NpcMultiHashMap : null;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficAvoidanceComponent>()
            .All<TrafficObstacleComponent, TrafficPathComponent, TrafficDestinationComponent, SpeedComponent>()
            .All<LocalTransform, BoundsComponent, TrafficLightDataComponent>()
            .Off<TrafficIdleTag>()
            .None<TrafficCustomDestinationComponent, TrafficPlayerControlTag, TrafficCustomMovementTag>()
            .None<TrailerEntityTag>()
            .Absent<TrainTag>();
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var now = World.Time.ElapsedTime;
        for (var i = passes.Count - 1; i >= 0; i--)
            if (!passes[i].Continue(Entities, World.Time))
            {
                passes[i].End(Entities);
                passes.RemoveAt(i);
            }
        if (!checks.TryRestart(now))
            return;
        oncoming.ForgetOld(now);
        FindWaiting();
        foreach (var (car, ahead) in waiting)
            TryToPass(car, ahead, now);
        waiting.Clear();
        abandoned.ForgetOldReports(now);
    }

    void FindWaiting()
    {
        var vehicles = new StandingVehicles(Entities, Graph, Map);
        var people = new StandingPeople(Graph, People);
        foreach (var chunk in cars)
        {
            var speeds = chunk.Read<SpeedComponent>();
            foreach (var i in chunk)
            {
                if (speeds[i].ValueAbs >= StandingObstacle.Stands)
                    continue;
                var found = people.HoldUp(chunk, i) ? people.FindAhead(chunk, i) : vehicles.FindAhead(chunk, i);
                if (found is { } ahead)
                    waiting.Add((chunk.Entities[i], ahead));
            }
        }
    }

    void TryToPass(Entity car, in StandingObstacle ahead, double now)
    {
        if (!FinderOf(car, ahead, back: 0).FindBlocked(out var blocked))
        {
            if (blocked.First < 0
                && (ahead.IsPerson || IsChangingLanes(car))
                && abandoned.NoteStanding(ahead.Who, ahead.Position, now))
                ReturnToLane(car, ahead, now);
            return;
        }
        if (new StandingVehicles(Entities, Graph, Map).MayWait(car, ahead, blocked)
            || !abandoned.NoteStanding(ahead.Who, ahead.Position, now))
            return;
        var back = ahead.IsPerson || ahead.Touches ? MathF.Max(0, RoomToSwingOut - blocked.First) : 0;
        if (back > 0 && !new QueueBehind(Entities).MakeRoom(car, back)
            || FinderOf(car, ahead, back).FindLine(blocked.After(back)) is not { } line
            || !TryToClaim(car, line, out var claim))
            return;
        Begin(car, line, claim, back, now);
    }

    /// <summary>
    /// Steers a car along its own lane if that is free. Only the other lane is blocked, to which the car was changing, or somebody stands
    /// on the pavement, to which it points since it was pushed.
    /// </summary>
    void ReturnToLane(Entity car, in StandingObstacle ahead, double now)
    {
        const float roomToTurn = 4; // metres
        var back = ahead.IsPerson || ahead.Touches ? roomToTurn : 0;
        if (back == 0 || new QueueBehind(Entities).MakeRoom(car, back))
            Begin(car, FinderOf(car, ahead, back).OwnLane(), claim: Entity.Null, back, now);
    }

    bool IsChangingLanes(Entity car) => Entities.IsEnabled<TrafficChangingLaneEventTag>(car);

    /// <param name="claim">The entity that keeps another lane free. Null if the line doesn't use one.</param>
    /// <param name="back">Metres by which the car backs up first.</param>
    void Begin(Entity car, PassingLine line, Entity claim, float back, double now)
    {
        // A car that was changing lanes would steer for the other lane meanwhile.
        if (IsChangingLanes(car))
            Entities.SetEnabled<TrafficChangingLaneEventTag>(car, false);
        if (back > 0)
            new QueueBehind(Entities).BackUp(car, back);
        else
            Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>().AddEvent(AvoidanceEvents.Past(car, line.End));
        passes.Add(new Pass(car, claim, line, now) { BacksUp = back > 0 });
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
