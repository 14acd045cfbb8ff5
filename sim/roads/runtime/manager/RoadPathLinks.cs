namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Links the paths of runtime roads: a path is followed by those that start on the lane on which it ends.</summary>
sealed class RoadPathLinks(EntityManager entities, PathGraphSystem.Singleton graph, TrafficNodeResolverSystem.RuntimePathDataRef pathNodes)
{
    /// <param name="end">Null for a path that leads nowhere.</param>
    public void Add(int path, RoadLane start, RoadLane? end)
    {
        foreach (var previous in start.Arriving)
            Connect(previous, path);
        if (end is not null)
        {
            foreach (ref readonly var next in entities.Buffer<PathConnectionElement>(end.Node))
                Connect(path, next.GlobalPathIndex);
            end.Arriving.Add(path);
        }
        AddLeaving(path, start, end);
    }

    /// <summary>Stores where the path starts and ends, so that cars can choose it.</summary>
    public void AddLeaving(int path, RoadLane start, RoadLane? end)
    {
        var endNode = end?.Node ?? Entity.Null;
        entities.Buffer<PathConnectionElement>(start.Node).Add(new PathConnectionElement
        {
            GlobalPathIndex = path,
            ConnectedHash = -1,
            ConnectedSubHash = -1,
            ConnectedNodeEntity = endNode,
            ConnectedSubNodeEntity = endNode,
        });
        pathNodes.AddPath(path, start.Node, endNode);
    }

    /// <summary>Call this before the lanes are removed. The road graph removes its own links.</summary>
    public void Remove(int path, RoadLane? start, RoadLane? end)
    {
        if (start is not null)
            RemoveLeaving(start, path);
        end?.Arriving.Remove(path);
        pathNodes.RemovePath(path);
    }

    void Connect(int path, int next)
    {
        graph.AddConnectedPath(path, next);
        graph.AddConnectedByPath(next, path);
    }

    void RemoveLeaving(RoadLane lane, int path)
    {
        var leaving = entities.Buffer<PathConnectionElement>(lane.Node);
        for (var i = leaving.Length - 1; i >= 0; i--)
            if (leaving[i].GlobalPathIndex == path)
                leaving.RemoveAt(i);
    }
}
