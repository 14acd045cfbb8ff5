using Streethaul.Engine;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// A car in view tries to drive but gets nowhere: it is wedged between objects, or circles round a point that it can't reach. It is moved
/// back onto its lane. Stuck cars out of view are removed, but those that were thrown into the air are put back, too: without physics, they
/// would hang over the pavement and bar it.
/// </summary>
sealed class SlideOntoLane(EntityWorld world, double after) : Remedy(world, after)
{
    /// <summary>
    /// Metres ahead along the lane at which a free place is looked for. The nearest place may be blocked by the objects that hold the car.
    /// </summary>
    static readonly float[] distances = [0, 4, 8, 12];

    /// <summary>
    /// Seconds for which a car has to try. A car that has only waited for others isn't stuck, and needs some time to drive off.
    /// </summary>
    const float TryingTime = 2;

    /// <summary>Metres above its lane from which a car hangs in the air.</summary>
    const float InTheAir = 0.5f;

    /// <summary>Metres that people need round the car on the ground.</summary>
    const float RoomForPeople = 0.5f;

    readonly SlowMoves moves = new(world.Entities);
    readonly Query unseen = world.Entities.Query()
        .All<TrafficTag, HasDriverTag, TrafficStuckInfoComponent, SpeedComponent>()
        .All<TrafficPathComponent, LocalTransform, BoundsComponent>()
        .Off<InViewOfCameraTag>()
        .None<TrafficPlayerControlTag, TrailerEntityTag>()
        .Absent<TrainTag>();
    readonly Query cars = world.Entities.Query()
        .All<TrafficTag, HasDriverTag, InViewOfCameraTag, TrafficStuckInfoComponent>()
        .All<TrafficPathComponent, TrafficObstacleComponent, LocalTransform, BoundsComponent>()
        .Off<TrafficIdleTag>()
        .None<TrafficPlayerControlTag, TrailerEntityTag>()
        .Absent<TrainTag>();

    internal override void Continue() => moves.Continue(World.Time.DeltaTime);

    internal override bool IsMoving(Entity car) => moves.IsMoving(car);

    protected override void Find(double now)
    {
        FindWedged(now);
        FindThrown(now);
    }

    void FindWedged(double now)
    {
        var longest = Entities.Singleton<TrafficAntistuckConfigReference>().Config.ObstacleStuckTime;
        foreach (var chunk in cars)
        {
            var infos = chunk.Read<TrafficStuckInfoComponent>();
            var moves = chunk.Read<TrafficCustomDestinationComponent>();
            foreach (var i in chunk)
                if (infos[i].SavedTimestamp != 0
                    && now - infos[i].SavedTimestamp > longest
                    && now - infos[i].HeldUpTimestamp > TryingTime
                    && (moves.IsEmpty || !BacksUp(moves[i])))
                    Note(chunk.Entities[i], now);
        }
    }

    void FindThrown(double now)
    {
        foreach (var chunk in unseen)
        {
            var speeds = chunk.Read<SpeedComponent>();
            var poses = chunk.Read<LocalTransform>();
            var paths = chunk.Read<TrafficPathComponent>();
            foreach (var i in chunk)
                if (speeds[i].Stands
                    && poses[i].Position.Y - MathF.Max(paths[i].DestinationWayPoint.Y, paths[i].PreviousDestination.Y) > InTheAir)
                    Note(chunk.Entities[i], now);
        }
    }

    /// <summary>
    /// A car that backs up after a long wait ignores the obstacle for which it waited. Back on its lane, it would drive into this obstacle.
    /// </summary>
    static bool BacksUp(in TrafficCustomDestinationComponent move) => move.ReverseMovement && !move.Passed;

    protected override bool Help(Entity car, in Trouble trouble)
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        ref var path = ref Entities.Write<TrafficPathComponent>(car);
        if (!graph.Exist(path.CurrentGlobalPathIndex) || !TryMove(car, graph, path.CurrentGlobalPathIndex, out var placed))
            return false;
        Course.FollowFromBeside(graph, placed, Entities.Read<BoundsComponent>(car), ref path);
        Entities.Write<TrafficStuckInfoComponent>(car).SavedTimestamp = (float)World.Time.ElapsedTime;
        if (Entities.Has<LongVehicleInitTag>(car))
            Entities.SetEnabled<LongVehicleInitTag>(car, true); // Finds again on which lanes the vehicle's parts are.
        return true;
    }

    /// <param name="placed">Where the car will stand.</param>
    bool TryMove(Entity car, PathGraphSystem.Singleton graph, int lane, out LocalTransform placed)
    {
        var position = Entities.Read<LocalTransform>(car).Position;
        foreach (var distance in distances)
        {
            placed = OnLane(graph, lane, position, distance);
            if (IsFree(car, car, placed) && moves.TryBegin(car, [(car, placed), .. TrailerBehind(car, placed)]))
                return true;
        }
        placed = default;
        return false;
    }

    static LocalTransform OnLane(PathGraphSystem.Singleton graph, int lane, Vector3 position, float distance)
    {
        graph.GetPositionOnRoad(lane, position, distance, out var place, out var direction, out var passed, out _);
        var nodes = graph.GetRouteNodes(lane);
        var drivesForwards = nodes[Math.Min(passed, nodes.Length - 2)].ForwardNodeDirection;
        return LocalTransform.At(place, Rotations.Look(drivesForwards ? direction : -direction));
    }

    /// <summary>Returns the car's trailer with its place behind the car, if it has one and there is room for it.</summary>
    (Entity Trailer, LocalTransform Place)[] TrailerBehind(Entity car, in LocalTransform placed)
    {
        if (TrailerOwnerComponent.TrailerOf(Entities, car) is not { } trailer)
            return [];
        var distance = Vector3.Distance(Entities.Read<LocalTransform>(car).Position, Entities.Read<LocalTransform>(trailer).Position);
        var behind = new TrailerPlacing(Entities).Place(car, placed, trailer, new Vector3(0, 0, -distance));
        return IsFree(car, trailer, behind) ? [(trailer, behind)] : [];
    }

    bool IsFree(Entity vehicle, Entity part, in LocalTransform placed)
    {
        var extents = Entities.Read<BoundsComponent>(part).Extents;
        return new FreeGround(Entities).HasRoomFor(vehicle, placed.Position, placed.Rotation, extents)
            && !(Entities.TryGetSingleton(out NpcHashMapSystem.Singleton people)
                && PeopleOnGround.IsAnybodyOn(
                    people.NpcMultiHashMap,
                    placed.Position,
                    placed.Rotation,
                    extents + new Vector3(RoomForPeople)))
            && !ObjectsOnGround.IsAnythingOn(PhysicsWorld.Of(World.Host!), placed.Position, placed.Rotation, extents);
    }
}
