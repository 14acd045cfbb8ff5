using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// A car was knocked far off its lane, and takes the one that is closest now. On the direct line to its old lane there may be houses.
/// </summary>
sealed class JoinNearestLane(EntityWorld world, double after) : Remedy(world, after)
{
    /// <summary>Metres from its lane that a car never reaches by its own driving.</summary>
    const float KnockedOffDistance = 8;

    /// <summary>Metres that are added to the distance of a lane for which the car would have to turn round.</summary>
    const float TurningRoundDistance = 15;

    readonly Query cars = world.Entities.Query()
        .All<TrafficTag, TrafficDefaultTag, HasDriverTag, InViewOfCameraTag>()
        .All<TrafficPathComponent, TrafficDestinationComponent, TrafficStateComponent, LocalTransform>()
        .None<TrafficCustomDestinationComponent, TrafficChangingLaneEventTag, TrafficPlayerControlTag, TrafficCustomMovementTag>();

    protected override void Find(double now)
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        foreach (var chunk in cars)
        {
            var poses = chunk.Read<LocalTransform>();
            var paths = chunk.Read<TrafficPathComponent>();
            var states = chunk.Read<TrafficStateComponent>();
            foreach (var i in chunk)
                if (!states[i].HasIdleState(~TrafficIdleState.IsWaitingForGreenLight)
                    && graph.Exist(paths[i].CurrentGlobalPathIndex)
                    && DistanceSquared(graph, paths[i].CurrentGlobalPathIndex, poses[i].Position) > KnockedOffDistance * KnockedOffDistance)
                    Note(chunk.Entities[i], now);
        }
    }

    static float DistanceSquared(PathGraphSystem.Singleton graph, int path, Vector3 position) =>
        Vector3.DistanceSquared(graph.GetClosestPoint(path, position).Flat(), position.Flat());

    protected override bool Help(Entity car, in Trouble trouble)
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var pose = Entities.Read<LocalTransform>(car);
        var lane = Closest(graph, pose, car);
        if (lane != -1 && lane != Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex)
            Course.JoinNearby(Entities, graph, car, lane);
        return true;
    }

    int Closest(PathGraphSystem.Singleton graph, LocalTransform pose, Entity car) =>
        graph.FindNearest(pose.Position, lane => LeadsOn(graph, lane, car) ? DistanceTo(graph, lane, pose) : float.PositiveInfinity);

    static float DistanceTo(PathGraphSystem.Singleton graph, int path, in LocalTransform pose)
    {
        var point = graph.GetClosestPoint(path, pose.Position, out var segment);
        var distance = Vector3.Distance(point.Flat(), pose.Position.Flat());
        return Vector3.Dot(graph.GetDirection(path, segment), pose.Forward) < 0 ? distance + TurningRoundDistance : distance;
    }
}
