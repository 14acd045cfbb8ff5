using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Lets vehicles change later to the lane on which their route goes on, if they couldn't do so where they wanted to: because somebody
/// stands in that lane, or because they had to drive round something meanwhile.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficFixedRouteLaneSystem : BeginSimulationSystemBase
{
    IntervalTimer checks = new(seconds: 0.5);
    Query driving = null!;

    PathGraphSystem.Singleton Graph => Entities.Singleton<PathGraphSystem.Singleton>();

    protected override void OnCreate()
    {
        base.OnCreate();
        driving = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficFixedRouteTag, TrafficFixedRouteComponent>()
            .All<TrafficPathComponent, TrafficDestinationComponent, TrafficChangeLaneComponent, TrafficTargetDirectionComponent>()
            .All<LocalTransform, BoundsComponent, SpeedComponent, TrafficStateComponent>()
            .Off<TrafficChangingLaneEventTag, TrafficSwitchTargetNodeRequestTag>()
            .Off<TrafficIdleTag>()
            .None<TrafficCustomDestinationComponent, TrafficChangeLaneRequestedPositionComponent>()
            .Absent<TrainTag>();
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
        RunsOnlyWith<TrafficChangeLaneConfigReference>();
    }

    protected override void OnUpdate()
    {
        if (!checks.TryRestart(World.Time.ElapsedTime))
            return;
        foreach (var chunk in driving)
            foreach (var i in chunk)
                if (LaneOfRoute(chunk, i) is var lane and not -1)
                    TryToChange(chunk, i, lane);
    }

    /// <summary>Returns the lane beside the vehicle's own on which its route goes on, or -1 if it is on the right one.</summary>
    int LaneOfRoute(Chunk chunk, int i)
    {
        var own = chunk.Read<TrafficPathComponent>()[i].CurrentGlobalPathIndex;
        ref var route = ref chunk.Write<TrafficFixedRouteComponent>()[i];
        var ahead = new RouteAhead(Entities, route);
        var lane = ahead.Lane;
        if (!route.PathFinding
            && lane == own
            && ahead.ChangesLane
            && !RouteLaneChange.IsAhead(Entities, Graph, chunk.Entities[i], own, chunk.Read<LocalTransform>()[i].Position, out _))
        {
            // The vehicle has driven past the place where it should have changed lanes.
            route.RouteNodeIndex = ahead.Next;
            lane = ahead.NextLane;
        }
        return Graph.Exist(own) && Graph.Exist(lane) && Graph.GetParallelPaths(own, includeOpposite: false).Contains(lane) ? lane : -1;
    }

    void TryToChange(Chunk chunk, int i, int lane)
    {
        ref var path = ref chunk.Write<TrafficPathComponent>()[i];
        ref readonly var transform = ref chunk.Read<LocalTransform>()[i];
        var config = Entities.Singleton<TrafficChangeLaneConfigReference>().Config;
        var common = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference;
        var node = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>().TryToGetSourceNode(lane);
        if (!TrafficChangeLaneUtils.GetTargetLanePositionAndIndex(
            chunk.Read<SpeedComponent>()[i].Value,
            transform.Position,
            Graph,
            config,
            common,
            path.CurrentGlobalPathIndex,
            lane,
            path.LocalPathNodeIndex - 1,
            out var waypoint,
            out var place))
            WaitAtEnd(chunk, i, lane, node);
        else if (IsFree(chunk.Entities[i], transform, place, chunk.Read<BoundsComponent>()[i].Extents)
            && TrafficChangeLaneUtils.CalcTargetLaneObstacles(
                Graph,
                chunk.Entities[i],
                place,
                lane,
                waypoint,
                node,
                common.DefaultLaneSpeed,
                ref chunk.Write<TrafficDestinationComponent>()[i],
                ref path,
                ref chunk.Write<TrafficChangeLaneComponent>()[i],
                ref chunk.Write<TrafficTargetDirectionComponent>()[i],
                transform,
                Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap,
                config,
                ignoreCars: false,
                checkNextObstacles: false))
            chunk.SetEnabled<TrafficChangingLaneEventTag>(i, true);
    }

    /// <summary>The vehicle's last chance to change: it stands until the end of the other lane is free.</summary>
    void WaitAtEnd(Chunk chunk, int i, int lane, Entity node)
    {
        var request = new TrafficChangeLaneRequestedPositionComponent
        {
            Destination = Graph.GetEndPosition(lane),
            TargetPathKey = lane,
            TargetPathNodeIndex = Graph.GetRouteNodes(lane).Length - 1,
            TargetSourceLaneEntity = node,
            CheckNextPaths = true,
        };
        TrafficChangeLaneUtils.WaitFor(
            request,
            Entities,
            GetCommandBuffer(),
            chunk.Entities[i],
            ref chunk.Write<TrafficStateComponent>()[i]);
    }

    /// <summary>Whether nobody stands on the way to the other lane. The traffic doesn't know on which lane the player's car is.</summary>
    bool IsFree(Entity vehicle, in LocalTransform from, Vector3 to, Vector3 extents)
    {
        var ground = new FreeGround(Entities);
        return ground.HasRoomFor(vehicle, to, from.Rotation, extents)
            && ground.HasRoomFor(vehicle, (from.Position + to) / 2, from.Rotation, extents);
    }
}
