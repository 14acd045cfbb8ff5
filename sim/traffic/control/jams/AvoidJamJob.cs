using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Gives a car another exit or another next turn if the same kind of obstacle has held it up at the same node for too long, and lets it
/// into a full street.
/// </summary>
readonly struct AvoidJamJob : IChunkJob
{
    internal required EntityManager Entities { get; init; }
    internal required PathGraphSystem.Singleton Graph { get; init; }
    internal required TrafficNodeResolverSystem.RuntimePathDataRef EntityGraph { get; init; }
    internal required TrafficObstacleConfig Obstacles { get; init; }
    internal required float MaxDistanceFromNodeSq { get; init; }
    internal required bool NoPhysics { get; init; }
    internal required float Now { get; init; }

    public void Execute(Chunk chunk)
    {
        var lightWaits = chunk.Write<TrafficAtLightData>();
        var destinations = chunk.Write<TrafficDestinationComponent>();
        var paths = chunk.Write<TrafficPathComponent>();
        var states = chunk.Write<TrafficStateComponent>();
        var obstacles = chunk.Read<TrafficObstacleComponent>();
        var types = chunk.Read<TrafficTypeComponent>();
        var transforms = chunk.Read<LocalTransform>();
        foreach (var i in chunk)
        {
            LetIn(ref lightWaits[i], ref paths[i], obstacles[i].ObstacleType);
            if (!NoteWaiting(ref lightWaits[i], destinations[i].CurrentNode, obstacles[i].ObstacleType, states[i].IsIdle))
                continue;
            if (!TurnElsewhere(chunk.Entities[i], types[i], transforms[i].Position, ref destinations[i], ref paths[i]))
                continue;
            lightWaits[i].StartTime = Now;
            states[i].TrafficLightCarState = TrafficLightCarState.FarFromLight; // The new turn may have a light of its own.
        }
    }

    /// <summary>Returns false if the car has no other way to go.</summary>
    bool TurnElsewhere(
        Entity car,
        TrafficTypeComponent type,
        Vector3 position,
        ref TrafficDestinationComponent destination,
        ref TrafficPathComponent current)
    {
        var others = OtherPaths(destination, current.CurrentGlobalPathIndex, position, out var replacesCurrent);
        if (!Choose(others, car, current.CurrentGlobalPathIndex, destination.NextGlobalPathIndex, type, out var path))
            return false;
        if (replacesCurrent)
            Take(path, car, ref destination, ref current);
        else
            PlanNext(path, ref destination);
        return true;
    }

    /// <summary>
    /// Lets a car that has waited for long turn into a full street before those who drive straight on. Otherwise they would take each
    /// place that gets free there.
    /// </summary>
    void LetIn(ref TrafficAtLightData wait, ref TrafficPathComponent path, ObstacleType obstacle)
    {
        const float patience = 20; // seconds
        const int aboveStraightOn = 1;
        if (wait.OnPathSince == 0 || wait.Path != path.CurrentGlobalPathIndex)
            (wait.Path, wait.OnPathSince) = (path.CurrentGlobalPathIndex, Now);
        if (obstacle is ObstacleType.JamCase_1 or ObstacleType.DefaultPath && Now - wait.OnPathSince > patience)
            path.Priority = Math.Max(path.Priority, aboveStraightOn);
    }

    /// <summary>Notes since when the car has waited for the same reason. Returns true if that is too long.</summary>
    bool NoteWaiting(ref TrafficAtLightData wait, Entity node, ObstacleType obstacle, bool isIdle)
    {
        if (isIdle || (obstacle & Obstacles.StuckObstacleTypes) == 0)
        {
            wait.CachedEntity = Entity.Null;
            return false;
        }
        if (node == Entity.Null)
            return false;
        if (wait.CachedEntity != node || wait.CachedObstacleType != obstacle)
            wait = wait with { CachedEntity = node, CachedObstacleType = obstacle, StartTime = Now };
        return Now - wait.StartTime >= Obstacles.StuckTime;
    }

    /// <summary>Returns paths that the car could take instead of the one on which it is, or else instead of its next one.</summary>
    ReadOnlySpan<int> OtherPaths(in TrafficDestinationComponent destination, int path, Vector3 position, out bool replacesCurrent)
    {
        replacesCurrent = true;
        ReadOnlySpan<int> paths = default;
        if (destination.DestinationNode == destination.CurrentNode)
        {
            if (destination.PreviousNode != Entity.Null && IsCloseTo(destination.PreviousNode, position))
                paths = Graph.GetNeighbourPaths(path);
            if (paths.IsEmpty)
            {
                paths = Graph.GetConnectedPaths(path);
                replacesCurrent = paths.IsEmpty;
            }
        }
        else if (destination.PreviousNode != Entity.Null)
        {
            if (destination.PreviousNode != destination.CurrentNode)
                paths = IsCloseTo(destination.PreviousNode, position) ? ExitsBeyond(destination.PreviousNode) : default;
            else if (NoPhysics)
                paths = ExitsBeyond(NodeJustLeft(destination.PreviousNode, path, position));
        }
        return paths.IsEmpty ? Graph.GetNeighbourPaths(path) : paths;
    }

    bool IsCloseTo(Entity node, Vector3 position) =>
        Entities.TryRead(node, out LocalToWorld transform) && Vector3.DistanceSquared(transform.Position, position) < MaxDistanceFromNodeSq;

    /// <summary>The paths that start at the node; none if there is only one.</summary>
    ReadOnlySpan<int> ExitsBeyond(Entity node)
    {
        if (!Entities.TryRead(node, out DynamicBuffer<PathConnectionElement>? outgoing) || outgoing is not { Length: > 0 })
            return default;
        var entries = Graph.GetConnectedByPaths(outgoing[0].GlobalPathIndex);
        if (entries.IsEmpty)
            return default;
        var exits = Graph.GetConnectedPaths(entries[0]);
        return exits.Length >= 2 ? exits : default;
    }

    Entity NodeJustLeft(Entity previousNode, int path, Vector3 position)
    {
        var left = Entity.Null;
        foreach (var entry in Graph.GetConnectedByPaths(path))
            if (EntityGraph.TryToGetConnectedNode(entry) == previousNode
                && EntityGraph.TryToGetSourceNode(entry) is var source
                && IsCloseTo(source, position))
                left = source;
        return left;
    }

    /// <summary>Picks a path at random, with as many tries as there are paths. Within the same second, the result stays the same.</summary>
    bool Choose(ReadOnlySpan<int> paths, Entity car, int current, int next, TrafficTypeComponent type, out int path)
    {
        for (var attempt = 1; attempt <= paths.Length; attempt++)
        {
            path = paths[VantrelMathematicsExtension.GetRandomGen(Now, car, attempt - 1).NextInt(0, paths.Length)];
            if (path != current && path != next && !IsClosed(path) && (Obstacles.IgnoreGroup || Graph.IsAvailable(path, type)))
                return true;
        }
        path = -1;
        return false;
    }

    /// <summary>Whether the path's end is closed or is a taken parking place, before which the car would block the street.</summary>
    bool IsClosed(int path)
    {
        var node = EntityGraph.TryToGetConnectedNode(path);
        return Entities.TryRead(node, out TrafficNodeSettingsComponent settings) && settings.IsClosed
            || Entities.TryRead(node, out TrafficNodeCapacityComponent places) && !places.HasSlots;
    }

    void Take(int path, Entity car, ref TrafficDestinationComponent destination, ref TrafficPathComponent current)
    {
        Course.Take(Entities, Graph, car, path, EntityGraph.TryToGetConnectedNode(path), ref current, ref destination);
        current.DestinationWayPoint = Graph.GetPathNodeData(path, 1).Position;
        current.LocalPathNodeIndex = 1;
    }

    void PlanNext(int path, ref TrafficDestinationComponent destination)
    {
        destination.NextDestinationNode = EntityGraph.TryToGetConnectedNode(path);
        destination.NextGlobalPathIndex = path;
    }
}
