/*
 * A trailer reaches the new lane later than its car, so its bodies change their paths one by one.
 * The first system enables TrailerLaneChangePendingTag while the car has
 * TrafficChangingLaneEventTag. Once that event tag is off, the second compares each body with the
 * lane on the car's path and moves those that are close enough. The pending tag stays enabled, and
 * the car is checked again in the next update, until no body is left to move.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Marks cars with a trailer that change lanes, so that the trailer's path is changed too.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>(OrderFirst = true)]
public sealed class TrafficTrailerChangeLaneInitSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<TrailerOwnerComponent, TrafficChangingLaneEventTag>().Off<TrailerLaneChangePendingTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate() => cars.SetEnabled<TrailerLaneChangePendingTag>(true);
}

/// <summary>Puts each body of a trailer onto its car's new lane as soon as the body has reached it.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsAfter<TrafficTrailerChangeLaneInitSystem>]
public sealed class TrafficTrailerLaneChangeSyncSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        // Waits for the end of the car's own lane change before taking the lane from its path.
        cars = Entities.Query().All<TrafficPathComponent, TrailerLaneChangePendingTag>().None<TrafficChangingLaneEventTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<PathGraphSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var achieveDistanceSq = Entities.Singleton<TrafficChangeLaneConfigReference>().Config.AchieveDistanceSQ;
        foreach (var chunk in cars)
        {
            var paths = chunk.Read<TrafficPathComponent>();
            var pending = chunk.Enabled<TrailerLaneChangePendingTag>();
            foreach (var i in chunk)
                pending[i] = !AllAreOn(paths[i].CurrentGlobalPathIndex, chunk.Entities[i], graph, achieveDistanceSq);
        }
    }

    bool AllAreOn(int lane, Entity car, PathGraphSystem.Singleton graph, float achieveDistanceSq)
    {
        // Without a trailer or bodies there is nothing to wait for, and true clears the mark.
        if (!Entities.TryRead(car, out TrailerOwnerComponent owner)
            || !Entities.TryRead<DynamicBuffer<TrafficTrailerElement>>(owner.TrailerEntity, out var bodies))
            return true;
        var all = true;
        // The operator &= calls IsOn for each body even after one has failed. With && a body that
        // is still too far away would hold up those after it.
        foreach (var body in bodies)
            all &= IsOn(lane, body.Entity, graph, achieveDistanceSq);
        return all;
    }

    bool IsOn(int lane, Entity body, PathGraphSystem.Singleton graph, float achieveDistanceSq)
    {
        // A body without a path or a place in the world counts as done, or else the car would stay
        // marked for ever.
        if (!Entities.Has<TrafficPathComponent>(body) || !Entities.TryRead(body, out LocalToWorld place))
            return true;
        ref var path = ref Entities.Write<TrafficPathComponent>(body);
        if (path.CurrentGlobalPathIndex == lane)
            return true;
        var closest = graph.GetClosestPoint(lane, place.Position, out var segment);
        // Both sides are squares. If AchieveDistanceSQ is 4, a body 1.5 m from the lane has 2.25
        // and switches, while one 2.5 m away has 6.25 and waits.
        if ((closest - place.Position).Flat().LengthSquared() > achieveDistanceSq)
            return false;
        var nodes = graph.GetRouteNodes(lane);
        // The body heads for the end of the segment it is beside: on segment 1 of a lane with five
        // nodes, that is node 2. The limit keeps the index on the lane's last node at most.
        path.LocalPathNodeIndex = Math.Min(segment + 1, nodes.Length - 1);
        path.DestinationWayPoint = nodes[path.LocalPathNodeIndex].Position;
        path.CurrentGlobalPathIndex = lane;
        Entities.Write<TrafficDestinationComponent>(body).Destination = nodes[^1].Position;
        return true;
    }
}
