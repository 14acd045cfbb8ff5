using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Chooses the next path and node for vehicles that come to the end of their path.</summary>
[RunsIn<TrafficProcessNodeGroup>]
[RunsAfter<TrafficSwitchTargetNodeSystem>]
public sealed class TrafficFindNextTrafficNodeSystem : BeginSimulationSystemBase
{
    const int MaxSearchAttemptCount = 15;

    static readonly TrafficTypeComponent anyVehicle = new() { TrafficGroup = (TrafficGroupType)(-1) };

    readonly List<PathGraphExtension.TempPathData> availablePaths = new(30);
    Query vehicles = null!, parkedCars = null!;
    PathGraphSystem.Singleton graph = null!;
    int parkedCount, maxParkedCount;

    protected override void OnCreate()
    {
        base.OnCreate();
        vehicles = Entities.Query()
            .All<TrafficDefaultTag, TrafficTypeComponent, TrafficPathComponent>()
            .All<TrafficDestinationComponent, TrafficStateComponent, TrafficNextTrafficNodeRequestTag>()
            .Present<TrafficIdleTag, TrafficSwitchTargetNodeRequestTag>();
        parkedCars = Entities.Query().All<TrafficTag, TrafficNodeLinkedComponent>();
        RunsOnlyWith(vehicles);
    }

    protected override void OnUpdate()
    {
        graph = Entities.Singleton<PathGraphSystem.Singleton>();
        parkedCount = parkedCars.Count;
        maxParkedCount = Entities.Singleton<TrafficSpawnerConfigBlobReference>().Reference.MaxParkingCarsCount;
        foreach (var chunk in vehicles)
        {
            var requests = chunk.Enabled<TrafficNextTrafficNodeRequestTag>();
            var switchRequests = chunk.Enabled<TrafficSwitchTargetNodeRequestTag>();
            var destinations = chunk.Write<TrafficDestinationComponent>();
            var states = chunk.Write<TrafficStateComponent>();
            foreach (var i in chunk)
            {
                ref var destination = ref destinations[i];
                requests[i] = destination.PathConnectionType == PathConnectionType.PathPoint
                    ? !FollowJoinedPath(ref destination, chunk.Read<TrafficPathComponent>()[i].CurrentGlobalPathIndex)
                    : !Choose(ref destination, chunk.Entities[i], chunk.Read<TrafficTypeComponent>()[i], switchRequests[i], ref states[i]);
            }
        }
    }

    /// <summary>
    /// After a path that joins another one, there is no choice. Returns false if the node there isn't loaded, so that the request stays.
    /// </summary>
    bool FollowJoinedPath(ref TrafficDestinationComponent destination, int currentPath)
    {
        var joined = graph.GetPathData(currentPath).ConnectedPathIndex;
        var node = destination.NextDestinationNode;
        if (joined == -1)
            joined = destination.NextGlobalPathIndex;
        else if (!Entities.TryRead<DynamicBuffer<PathConnectionElement>>(destination.DestinationNode, out var connections))
            return false;
        else
        {
            var place = -1;
            node = Entity.Null;
            PathConnectionExtension.GetIndexes(connections, joined, ref place, ref node);
        }
        SetNext(ref destination, node, joined);
        return true;
    }

    /// <summary>
    /// Returns false if the vehicle has to look again, because no path leads on. One may still appear before the vehicle is at the end of
    /// its own: in the road editors, another road takes the place of a removed one a moment later.
    /// </summary>
    bool Choose(
        ref TrafficDestinationComponent destination,
        Entity vehicle,
        TrafficTypeComponent type,
        bool isAtEndOfPath,
        ref TrafficStateComponent state)
    {
        if (ChoosePath(ref destination, vehicle, type)
            || ChooseLaneChange(ref destination, type)
            || Entities.Has<TrafficReleasedTag>(vehicle) && ChoosePath(ref destination, vehicle, anyVehicle))
            return true;
        SetNext(ref destination, Entity.Null, -1);
        if (Entities.TryRead(destination.DestinationNode, out TrafficNodeSettingsComponent node))
        {
            // A vehicle that isn't at the node yet will request the next one again, and one that is removed there needs none.
            if (destination.CurrentNode != destination.DestinationNode || node.DestroyNode)
                return true;
            if (!isAtEndOfPath)
                return false;
        }
        TrafficNoTargetUtils.AddNoTarget(
            Entities,
            GetCommandBuffer(),
            vehicle,
            ref state,
            Entities.Singleton<TrafficDestinationConfigReference>().Config);
        return true;
    }

    bool ChoosePath(ref TrafficDestinationComponent destination, Entity vehicle, TrafficTypeComponent type)
    {
        if (!Draw(vehicle, type, destination.DestinationNode, out var path))
            return false;
        SetNext(ref destination, path.ConnectedNode, path.GlobalPathIndex);
        destination.NextPathConnectionType = path.PathConnectionType;
        var shortLength = Entities.Singleton<TrafficObstacleConfigReference>().Config.ShortPathLength;
        destination.NextShortPath = graph.GetPathData(path.GlobalPathIndex).PathLength < shortLength;
        return true;
    }

    bool Draw(Entity vehicle, TrafficTypeComponent type, Entity node, out PathGraphExtension.TempPathData path)
    {
        availablePaths.Clear();
        var sum = PathGraphExtension.GetAvailablePathsNonAlloc(
            availablePaths,
            type,
            node,
            Entities,
            graph,
            out var hasParkingSlot,
            parkedCount,
            maxParkedCount);
        // If only parking places are left to choose from, the car may park even when the city has enough parked cars.
        if (availablePaths.Count == 0 && hasParkingSlot)
            sum = PathGraphExtension.GetAvailablePathsNonAlloc(availablePaths, type, node, Entities, graph, out _);
        return PathGraphExtension.GetAvailablePath(
            availablePaths,
            sum,
            (float)World.Time.ElapsedTime,
            vehicle,
            out path,
            MaxSearchAttemptCount);
    }

    /// <summary>Where no path is open, the vehicle may enter a closed one if it changes at once to an open lane beside it.</summary>
    bool ChooseLaneChange(ref TrafficDestinationComponent destination, TrafficTypeComponent type)
    {
        if (!Entities.Singleton<TrafficGeneralSettingsReference>().Config.ChangeLaneSupport
            || !Entities.TryRead<DynamicBuffer<PathConnectionElement>>(destination.DestinationNode, out var connections))
            return false;
        foreach (ref var connection in connections)
        {
            ref readonly var path = ref graph.GetPathData(connection.GlobalPathIndex);
            var lane = graph.FindOpenLane(path, type);
            if (lane == -1 || connection.ConnectedNodeEntity == Entity.Null)
                continue;
            SetNext(ref destination, connection.ConnectedNodeEntity, connection.GlobalPathIndex);
            destination.NextChangeLanePathIndex = lane;
            destination.NextPathConnectionType = path.PathConnectionType;
            return true;
        }
        return false;
    }

    static void SetNext(ref TrafficDestinationComponent destination, Entity node, int path)
    {
        destination.NextDestinationNode = node;
        destination.NextGlobalPathIndex = path;
        destination.NextChangeLanePathIndex = -1;
        destination.NextPathConnectionType = PathConnectionType.TrafficNode;
        destination.NextShortPath = false;
    }
}
