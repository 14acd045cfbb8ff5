using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Puts cars back onto their lane that drive and get nowhere: they are wedged between things, or circle round a point
/// that they can't reach. That is the last resort, after the time in which others are removed out of view.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficBackOntoLaneSystem : EntitySystem
{
    readonly List<Entity> wedged = [];
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, InViewOfCameraTag, TrafficStuckInfoComponent>()
            .All<TrafficPathComponent, TrafficObstacleComponent, LocalTransform, BoundsComponent>()
            .Off<TrafficIdleTag>()
            .None<TrafficPlayerControlTag, TrafficChangingLaneEventTag, TrailerEntityTag>()
            .Absent<TrailerOwnerComponent>()
            .Absent<TrainTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficAntistuckConfigReference>();
        RunsOnlyWith<TrafficObstacleSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        float longest = Entities.Singleton<TrafficAntistuckConfigReference>().Config.ObstacleStuckTime;
        foreach (Chunk chunk in cars)
        {
            var infos = chunk.Read<TrafficStuckInfoComponent>();
            var obstacles = chunk.Read<TrafficObstacleComponent>();
            foreach (int i in chunk)
                if (infos[i].SavedTimestamp != 0 && World.Time.ElapsedTime - infos[i].SavedTimestamp > longest && !obstacles[i].HasObstacle)
                    wedged.Add(chunk.Entities[i]);
        }
        foreach (Entity car in wedged)
            PutBack(car);
        wedged.Clear();
    }

    void PutBack(Entity car)
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        ref TrafficPathComponent path = ref Entities.Write<TrafficPathComponent>(car);
        if (!graph.Exist(path.CurrentGlobalPathIndex))
            return;
        LocalTransform pose = Entities.Read<LocalTransform>(car);
        Vector3 place = graph.GetClosestPoint(path.CurrentGlobalPathIndex, pose.Position, out int passed);
        ReadOnlySpan<RouteNodeData> nodes = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
        int next = Math.Min(passed + 1, nodes.Length - 1);
        Vector3 lane = nodes[next].Position - nodes[next - 1].Position;
        var placed = LocalTransform.At(place, Rotations.Look(nodes[next - 1].ForwardNodeDirection ? lane : -lane));
        if (!IsFree(car, placed))
            return;
        path.LocalPathNodeIndex = next;
        path.PreviousDestination = nodes[next - 1].Position;
        path.DestinationWayPoint = nodes[next].Position;
        path.PathDirection = nodes[next - 1].ForwardNodeDirectionType;
        Entities.Write<LocalTransform>(car) = placed;
        if (Entities.Has<PhysicsVelocity>(car))
            Entities.Write<PhysicsVelocity>(car) = default;
        Entities.Write<TrafficStuckInfoComponent>(car).SavedTimestamp = (float)World.Time.ElapsedTime;
        if (!Entities.TryRead(car, out CarEntityAdapterRef hull) || hull.GetValue()?.rb is not { } body)
            return;
        body.Place(placed.Position, placed.Rotation);
        body.Velocity = Vector3.Zero;
        body.AngularVelocity = Vector3.Zero;
    }

    bool IsFree(Entity car, in LocalTransform placed)
    {
        var ground = new ObstacleLayout(
            placed.Position.Flat(),
            placed.Rotation,
            Entities.Read<BoundsComponent>(car).Extents,
            calcLimits: true);
        foreach (ref readonly CarHashData other in Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap.All)
            if (other.MainEntity != car
                && ObstacleLayoutHelper.Intersects(ground, TrafficObstacleUtils.Footprint(other, 0), fullCalc: true))
                return false;
        return true;
    }
}
