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
    /// <summary>Metres per second below which a vehicle counts as standing.</summary>
    const float Stands = 0.3f;

    /// <summary>Metres before the end of its lane within which a vehicle may be waiting for the light there.</summary>
    const float NearLight = 25;

    /// <summary>Metres ahead of a car within which it stops for people.</summary>
    const float StopsForPeople = 5;

    const int LongestQueue = 8;

    /// <summary>Metres that a car needs to swing out. Cars stop closer than that to people, but not to vehicles.</summary>
    const float RoomToSwingOut = 7;

    /// <summary>A vehicle or person that stands in the lane of a car.</summary>
    /// <param name="Front">The end of the vehicle that the car passes last.</param>
    /// <param name="DistanceToEnd">Metres from the vehicle to the end of the car's path.</param>
    readonly record struct Standing(Entity Who, Vector3 Position, Vector3 Front, float DistanceToEnd)
    {
        public bool IsPerson { get; init; }
    }

    readonly AbandonedVehicles abandoned = new();
    readonly List<(Entity Car, Standing Ahead)> waiting = [];
    readonly List<Pass> passes = [];
    IntervalTimer checks = new(seconds: 0.5);
    Query cars = null!;
    PathGraphSystem.Singleton graph = null!;
    CarHashMap map = null!;
    MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? people;

    TrafficAvoidanceEventPlaybackSystem.Singleton Events => Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>();

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficDefaultTag, TrafficAvoidanceComponent>()
            .All<TrafficObstacleComponent, TrafficPathComponent, TrafficDestinationComponent, SpeedComponent>()
            .All<LocalTransform, BoundsComponent, TrafficLightDataComponent>()
            .Off<TrafficIdleTag>()
            .None<TrafficCustomDestinationComponent, TrafficPlayerControlTag, TrafficCustomMovementTag>();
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
        graph = Entities.Singleton<PathGraphSystem.Singleton>();
        map = Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;
        people = Entities.TryGetSingleton(out NpcHashMapSystem.Singleton found) ? found.NpcMultiHashMap : null;
        FindWaiting();
        foreach (var (car, ahead) in waiting)
            TryToPass(car, ahead, now);
        waiting.Clear();
        abandoned.ForgetOldReports(now);
    }

    void FindWaiting()
    {
        foreach (var chunk in cars)
        {
            var speeds = chunk.Read<SpeedComponent>();
            var changesLane = chunk.Enabled<TrafficChangingLaneEventTag>();
            foreach (var i in chunk)
                if (speeds[i].ValueAbs < Stands && FindAhead(chunk, i) is { } ahead && (ahead.IsPerson || !changesLane[i]))
                    waiting.Add((chunk.Entities[i], ahead));
        }
    }

    /// <summary>
    /// Returns the person or the vehicle without a driver for which the car waits. Such a vehicle is either on the car's path, or only the
    /// car's casts have found it.
    /// </summary>
    Standing? FindAhead(Chunk chunk, int i)
    {
        var stopsForPeople = chunk.Read<TrafficNpcObstacleComponent>();
        if (people is not null && !stopsForPeople.IsEmpty && stopsForPeople[i].HasObstacle)
            return FindPerson(chunk.Read<LocalTransform>()[i], chunk.Read<BoundsComponent>()[i], chunk.Read<TrafficPathComponent>()[i]);
        var obstacle = chunk.Read<TrafficObstacleComponent>()[i];
        if (obstacle.HasObstacle)
            return obstacle.ObstacleType == ObstacleType.DefaultPath
                && map.TryGetValue(obstacle.ObstacleEntity, out var ahead)
                && StandsWithoutDriver(ahead)
                ? new Standing(ahead.Entity, ahead.Position, FrontOf(ahead), ahead.DistanceToEnd)
                : null;
        var casts = chunk.Read<TrafficRaycastObstacleComponent>();
        return !casts.IsEmpty && casts[i].HasObstacle && StandsWithoutDriver(casts[i].ObstacleEntity)
            ? Seen(casts[i].ObstacleEntity, chunk.Read<LocalTransform>()[i].Forward, chunk.Read<TrafficPathComponent>()[i])
            : null;
    }

    Standing? FindPerson(in LocalTransform car, in BoundsComponent bounds, in TrafficPathComponent path)
    {
        var front = bounds.ForwardPoint(car.Position, car.Forward);
        Standing? nearest = null;
        var distance = StopsForPeople;
        foreach (var key in GroundCells.Around(front))
            foreach (ref readonly var person in people![key])
            {
                var offset = (person.Position - front).Flat();
                if (!person.IsObstacle || offset.Length() >= distance || Vector3.Dot(offset, car.Forward) < 0)
                    continue;
                distance = offset.Length();
                var toEnd = Vector3.Distance(person.Position, graph.GetEndPosition(path.CurrentGlobalPathIndex));
                nearest = new Standing(person.Entity, person.Position, person.Position, toEnd) { IsPerson = true };
            }
        return nearest;
    }

    /// <summary>Cars that are parking don't count, since they drive off by themselves.</summary>
    bool StandsWithoutDriver(in CarHashData vehicle) =>
        MathF.Abs(vehicle.Speed) < Stands && !vehicle.HasState(State.ParkingCar) && HasNoDriver(vehicle.MainEntity);

    bool StandsWithoutDriver(Entity vehicle) =>
        Entities.Has<BoundsComponent>(vehicle)
        && Entities.TryRead(vehicle, out SpeedComponent speed)
        && speed.ValueAbs < Stands
        && HasNoDriver(vehicle);

    /// <summary>The player's own vehicle counts as one without a driver, because he may leave it standing.</summary>
    bool HasNoDriver(Entity vehicle) =>
        !Entities.IsEnabled<HasDriverTag>(vehicle)
        || Entities.Has<TrafficPlayerControlTag>(vehicle)
        || Entities.Has<PlayerTag>(vehicle);

    Standing Seen(Entity vehicle, Vector3 ahead, in TrafficPathComponent path)
    {
        var position = Entities.Read<LocalTransform>(vehicle).Position;
        return new Standing(
            vehicle,
            position,
            position + ahead * Entities.Read<BoundsComponent>(vehicle).Extents.Z,
            Vector3.Distance(position, graph.GetEndPosition(path.CurrentGlobalPathIndex)));
    }

    void TryToPass(Entity car, in Standing ahead, double now)
    {
        if (!FinderOf(car, ahead, back: 0).FindBlocked(out var blocked)
            || MayWait(car, ahead, blocked)
            || !abandoned.NoteStanding(ahead.Who, ahead.Position, now))
            return;
        var back = ahead.IsPerson ? MathF.Max(0, RoomToSwingOut - blocked.First) : 0;
        if (back > 0 && !MakeRoomBehind(car, back)
            || FinderOf(car, ahead, back).FindLine(blocked.After(back)) is not { } line
            || !TryToClaim(car, line, out var claim))
            return;
        // A car that was changing lanes would steer for the other lane meanwhile.
        if (Entities.Has<TrafficChangingLaneEventTag>(car))
            Entities.SetEnabled<TrafficChangingLaneEventTag>(car, false);
        Events.AddEvent(back > 0 ? AvoidanceEvents.BackUp(car, Behind(car, back)) : AvoidanceEvents.Past(car, line.End));
        passes.Add(new Pass(car, claim, line, now) { BacksUp = back > 0 });
    }

    /// <param name="back">Metres by which the car backs up first.</param>
    PassingLineFinder FinderOf(Entity car, in Standing ahead, float back)
    {
        var path = Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        return new PassingLineFinder
        {
            Graph = graph,
            Ground = new FreeGround(Entities),
            Car = car,
            Extents = Entities.Read<BoundsComponent>(car).Extents,
            Road = new RoadAhead(graph, path, PathAfter(path, car), Behind(car, back)),
            Person = ahead.IsPerson ? ahead.Position : null,
        };
    }

    Vector3 Behind(Entity car, float metres)
    {
        var transform = Entities.Read<LocalTransform>(car);
        return transform.Position - transform.Forward * metres;
    }

    /// <summary>Returns whether the car can back up. If others queue behind it, the last one of them backs up first.</summary>
    bool MakeRoomBehind(Entity car, float metres)
    {
        var ground = new FreeGround(Entities);
        var last = car;
        for (var i = 0; i < LongestQueue; i++)
        {
            var rotation = Entities.Read<LocalTransform>(last).Rotation;
            var next = ground.FindVehicleOn(last, Behind(last, metres), rotation, Entities.Read<BoundsComponent>(last).Extents);
            if (next == Entity.Null)
            {
                if (last != car)
                    Events.AddEvent(AvoidanceEvents.BackUp(last, Behind(last, metres)) with { CustomProcess = false });
                return last == car;
            }
            if (!Entities.Has<TrafficAvoidanceComponent>(next) || Entities.Has<TrafficCustomDestinationComponent>(next))
                return false;
            last = next;
        }
        return false;
    }

    /// <summary>Returns the path that the car has chosen as its next, or else the one that leads straight on.</summary>
    int PathAfter(int path, Entity car)
    {
        var chosen = Entities.Read<TrafficDestinationComponent>(car).NextGlobalPathIndex;
        if (graph.Exist(chosen))
            return chosen;
        foreach (var next in graph.GetConnectedPaths(path))
            if (graph.GetPathData(next).PathRoadType == PathRoadType.StraightRoad
                && graph.IsAvailable(next, Entities.Read<TrafficTypeComponent>(car)))
                return next;
        return -1;
    }

    /// <summary>Whether the vehicle may be waiting for the light, or for something that stands ahead of it.</summary>
    bool MayWait(Entity car, in Standing vehicle, PassingLineFinder.Blocked blocked)
    {
        const float gap = 2; // metres; if the lane is blocked farther past the vehicle's front, something stands ahead of it
        var light = Entities.Read<TrafficLightDataComponent>(car).LightStateOfTargetNode;
        if (light is not (LightState.Green or LightState.Uninitialized) && vehicle.DistanceToEnd < NearLight)
            return true;
        var toFront = Vector3.Distance(Entities.Read<LocalTransform>(car).Position, vehicle.Front);
        return blocked.Last > toFront + Entities.Read<BoundsComponent>(car).Extents.Z + gap;
    }

    /// <summary>The foremost point of the vehicle with all its parts, such as a trailer.</summary>
    Vector3 FrontOf(in CarHashData vehicle)
    {
        var first = vehicle;
        foreach (ref readonly var part in map[vehicle.PathIndex])
            if (part.MainEntity == vehicle.MainEntity && part.DistanceToEnd < first.DistanceToEnd)
                first = part;
        return first.ForwardPoint;
    }

    /// <summary>Returns false if the line leads over another lane that isn't free.</summary>
    /// <param name="claim">The entity that keeps the other lane free. Null if the line doesn't use one.</param>
    bool TryToClaim(Entity car, PassingLine line, out Entity claim)
    {
        claim = Entity.Null;
        if (line.Borrowed == -1)
            return true;
        var lane = new BorrowedLane(Entities, graph, map, line);
        if (!lane.IsFreeFor(car))
            return false;
        claim = lane.Claim(car);
        return true;
    }
}
