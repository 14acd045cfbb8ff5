using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Steers cars past vehicles that were abandoned in the street, such as the player's truck. A vehicle that waits at a light or in a queue
/// isn't passed.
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

    /// <summary>A vehicle that stands in the lane of a car.</summary>
    /// <param name="Front">The end of the vehicle that the car passes last.</param>
    /// <param name="DistanceToEnd">Metres from the vehicle to the end of the car's path.</param>
    readonly record struct Standing(Entity Vehicle, Vector3 Position, Vector3 Front, float DistanceToEnd);

    readonly AbandonedVehicles abandoned = new();
    readonly List<(Entity Car, Standing Ahead)> waiting = [];
    readonly List<Pass> passes = [];
    IntervalTimer checks = new(seconds: 0.5);
    Query cars = null!;
    PathGraphSystem.Singleton graph = null!;
    CarHashMap map = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficDefaultTag, TrafficAvoidanceComponent>()
            .All<TrafficObstacleComponent, TrafficPathComponent, TrafficDestinationComponent, SpeedComponent>()
            .All<LocalTransform, BoundsComponent, TrafficLightDataComponent>()
            .Off<TrafficIdleTag>()
            .None<TrafficCustomDestinationComponent, TrafficChangingLaneEventTag, TrafficPlayerControlTag, TrafficCustomMovementTag>();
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
            foreach (var i in chunk)
                if (speeds[i].ValueAbs < Stands && FindAhead(chunk, i) is { } ahead)
                    waiting.Add((chunk.Entities[i], ahead));
        }
    }

    /// <summary>Returns the vehicle without driver for which the car waits: one on its path, or one that only its casts show.</summary>
    Standing? FindAhead(Chunk chunk, int i)
    {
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

    /// <summary>Cars that are parking don't count, since they drive off by themselves.</summary>
    bool StandsWithoutDriver(in CarHashData vehicle) =>
        MathF.Abs(vehicle.Speed) < Stands && !vehicle.HasState(State.ParkingCar) && HasNoDriver(vehicle.MainEntity);

    bool StandsWithoutDriver(Entity vehicle) =>
        Entities.Has<BoundsComponent>(vehicle)
        && Entities.TryRead(vehicle, out SpeedComponent speed)
        && speed.ValueAbs < Stands
        && HasNoDriver(vehicle);

    /// <summary>The player may leave the wheel alone.</summary>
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
        var finder = FinderOf(car);
        if (!finder.FindBlocked(out var blocked)
            || MayWait(car, ahead, blocked)
            || !abandoned.NoteStanding(ahead.Vehicle, ahead.Position, now)
            || finder.FindLine(blocked) is not { } line
            || !TryToClaim(car, line, out var claim))
            return;
        Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>().AddEvent(AvoidanceEvents.Past(car, line.End));
        passes.Add(new Pass(car, claim, line, now));
    }

    PassingLineFinder FinderOf(Entity car)
    {
        var path = Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        return new PassingLineFinder
        {
            Graph = graph,
            Ground = new FreeGround(Entities),
            Car = car,
            Extents = Entities.Read<BoundsComponent>(car).Extents,
            Road = new RoadAhead(graph, path, PathAfter(path, car), Entities.Read<LocalTransform>(car).Position),
        };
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
        if (!lane.IsFree())
            return false;
        claim = lane.Claim(car);
        return true;
    }
}
