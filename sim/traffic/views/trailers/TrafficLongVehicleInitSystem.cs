/*
 * A long vehicle's bodies can stand on other lanes or at other waypoints than the vehicle itself,
 * so each gets a path of its own. For every vehicle with LongVehicleInitTag, the bodies are read
 * from the buffer on its trailer entity. Each one starts with a copy of the vehicle's path and
 * destination, which is then moved back by LanesBehind or forward by WalkAhead, and is written to
 * the body.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Sets the path of each body of a long vehicle to the lane on which that body is, if the vehicle is new or was put back onto its lane.
/// </summary>
[CreatedOnRequest]
[RunsIn<EarlySceneSyncGroup>(OrderLast = true)]
public sealed class TrafficLongVehicleInitSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query().All<TrailerOwnerComponent, LongVehicleInitTag>();
        RunsOnlyWith(vehicles);
        RunsOnlyWith<PathGraphSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var lanes = new LanesBehind(graph, Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>());
        // Works on a copy, because disabling the tag takes the vehicle out of the query that is
        // being read.
        foreach (var vehicle in vehicles.ToArray())
        {
            Entities.SetEnabled<LongVehicleInitTag>(vehicle, false);
            var owner = Entities.Read<TrailerOwnerComponent>(vehicle).TrailerEntity;
            if (!Entities.TryRead<DynamicBuffer<TrafficTrailerElement>>(owner, out var bodies)
                || !Entities.TryRead(vehicle, out LocalTransform pose))
                continue;
            foreach (var body in bodies)
            {
                if (!Entities.TryRead(body.Entity, out LocalTransform local))
                    continue;
                var path = Entities.Read<TrafficPathComponent>(vehicle);
                var destination = Entities.Read<TrafficDestinationComponent>(vehicle);
                // Z is the body's offset along the vehicle, negative towards the rear. A body at 0
                // gets the vehicle's path unchanged. The place that Walk returns isn't needed, as
                // only the path is set here and the body stays where it is.
                if (local.Position.Z < 0)
                    lanes.Walk(pose.Position, -local.Position.Z, ref path, ref destination);
                else if (local.Position.Z > 0)
                    WalkAhead(graph, pose.Position, local.Position.Z, ref path);
                Entities.Write<TrafficPathComponent>(body.Entity) = path;
                Entities.Write<TrafficDestinationComponent>(body.Entity) = destination;
            }
        }
    }

    /// <summary>Stays on the vehicle's path, because the next one may not have been chosen yet.</summary>
    static void WalkAhead(PathGraphSystem.Singleton graph, Vector3 from, float metres, ref TrafficPathComponent path)
    {
        var nodes = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
        // With waypoints 4 m and then another 6 m ahead, a body 7 m ahead passes the first one,
        // has 3 m left and gets the second as its next waypoint. If the lane ends sooner, the path
        // stays as it was.
        for (var i = path.LocalPathNodeIndex; i < nodes.Length; i++)
        {
            var distance = Vector3.Distance(from, nodes[i].Position);
            if (metres <= distance)
            {
                path.LocalPathNodeIndex = i;
                path.DestinationWayPoint = nodes[i].Position;
                return;
            }
            metres -= distance;
            from = nodes[i].Position;
        }
    }
}
