using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Leads cars past a vehicle that nobody drives on, such as the truck that a player has left in the street. Whoever waits
/// at a light or in a queue isn't passed.
/// </summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
[RunsAfter<TrafficCustomDestinationSystem>]
public sealed class TrafficPassSystem : EntitySystem
{
    /// <summary>Metres a second.</summary>
    const float Stands = 0.3f;

    /// <summary>Metres before the end of its lane within which a vehicle may be waiting for the light there.</summary>
    const float NearLight = 25;

    readonly LeftVehicles left = new();
    readonly List<(Entity Car, CarHashData Ahead)> waiting = [];
    readonly List<Pass> passes = [];
    NowAndThen looks = new(seconds: 0.5);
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
        double now = World.Time.ElapsedTime;
        for (int i = passes.Count - 1; i >= 0; i--)
            if (!passes[i].GoOn(Entities, now))
            {
                if (Entities.Exists(passes[i].Claim))
                    Entities.Destroy(passes[i].Claim);
                passes.RemoveAt(i);
            }
        if (!looks.IsDue(now))
            return;
        graph = Entities.Singleton<PathGraphSystem.Singleton>();
        map = Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;
        FindWaiting();
        foreach (var (car, ahead) in waiting)
            TryToPass(car, ahead, now);
        waiting.Clear();
        left.Forget(now);
    }

    void FindWaiting()
    {
        foreach (Chunk chunk in cars)
        {
            var obstacles = chunk.Read<TrafficObstacleComponent>();
            var speeds = chunk.Read<SpeedComponent>();
            foreach (int i in chunk)
                if (obstacles[i].HasObstacle
                    && obstacles[i].ObstacleType == ObstacleType.DefaultPath
                    && speeds[i].ValueAbs < Stands
                    && map.TryGetValue(obstacles[i].ObstacleEntity, out CarHashData ahead)
                    && StandsWithoutDriver(ahead))
                    waiting.Add((chunk.Entities[i], ahead));
        }
    }

    /// <summary>Parked cars in the way drive off by themselves.</summary>
    bool StandsWithoutDriver(in CarHashData vehicle) =>
        MathF.Abs(vehicle.Speed) < Stands && !vehicle.HasState(State.ParkingCar) && !Entities.IsEnabled<HasDriverTag>(vehicle.MainEntity);

    void TryToPass(Entity car, in CarHashData ahead, double now)
    {
        WayPast way = WayOf(car);
        if (!way.FindBlocked(out WayPast.Blocked blocked)
            || MayWait(car, ahead, blocked)
            || !left.IsLeft(ahead.Entity, ahead.Position, now)
            || way.FindLine(blocked) is not { } line
            || !TryToClaim(car, line, out Entity claim))
            return;
        Entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>().AddEvent(AvoidanceEvents.Past(car, line.End));
        passes.Add(new Pass(car, claim, line, now));
    }

    WayPast WayOf(Entity car)
    {
        int path = Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        return new WayPast
        {
            Graph = graph,
            Ground = new FreeGround(Entities),
            Car = car,
            Extents = Entities.Read<BoundsComponent>(car).Extents,
            Road = new RoadAhead(graph, path, PathAfter(path, car), Entities.Read<LocalTransform>(car).Position),
        };
    }

    /// <summary>The one that the car has chosen, or else straight on.</summary>
    int PathAfter(int path, Entity car)
    {
        int chosen = Entities.Read<TrafficDestinationComponent>(car).NextGlobalPathIndex;
        if (graph.Exist(chosen))
            return chosen;
        foreach (int next in graph.GetConnectedPaths(path))
            if (graph.GetPathData(next).PathRoadType == PathRoadType.StraightRoad
                && graph.IsAvailable(next, Entities.Read<TrafficTypeComponent>(car)))
                return next;
        return -1;
    }

    /// <summary>For the light, or for others who stand before it.</summary>
    bool MayWait(Entity car, in CarHashData vehicle, WayPast.Blocked blocked)
    {
        const float between = 2; // metres to somebody who doesn't wait for those ahead of him
        LightState light = Entities.Read<TrafficLightDataComponent>(car).LightStateOfTargetNode;
        if (light is not (LightState.Green or LightState.Uninitialized) && vehicle.DistanceToEnd < NearLight)
            return true;
        float toFront = Vector3.Distance(Entities.Read<LocalTransform>(car).Position, FrontOf(vehicle));
        return blocked.Last > toFront + Entities.Read<BoundsComponent>(car).Extents.Z + between;
    }

    /// <summary>The farthest point of the vehicle with all its parts.</summary>
    Vector3 FrontOf(in CarHashData vehicle)
    {
        CarHashData first = vehicle;
        foreach (ref readonly CarHashData part in map[vehicle.PathIndex])
            if (part.MainEntity == vehicle.MainEntity && part.DistanceToEnd < first.DistanceToEnd)
                first = part;
        return first.ForwardPoint;
    }

    /// <param name="claim">None where the line needs no oncoming lane.</param>
    bool TryToClaim(Entity car, LinePast line, out Entity claim)
    {
        claim = Entity.Null;
        if (line.Oncoming == -1)
            return true;
        var lane = new OncomingLane(Entities, graph, map, line);
        if (!lane.IsFree())
            return false;
        claim = lane.Claim(car);
        return true;
    }
}
