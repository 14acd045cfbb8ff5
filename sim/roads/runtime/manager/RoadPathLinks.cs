namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Joins the paths of runtime roads: a path is followed by those that leave the lane on which it ends.</summary>
sealed class RoadPathLinks(EntityManager entities, PathGraphSystem.Singleton graph, TrafficNodeResolverSystem.RuntimePathDataRef pathNodes)
{
    /// <param name="end">None for a path that leads nowhere.</param>
    public void Add(int path, RoadLane start, RoadLane? end)
    {
        foreach (int previous in start.Arriving)
            Connect(previous, path);
        if (end is not null)
        {
            foreach (ref readonly var next in entities.Buffer<PathConnectionElement>(end.Node))
                Connect(path, next.GlobalPathIndex);
            end.Arriving.Add(path);
        }
        AddLeaving(path, start, end);
    }

    /// <summary>Lets cars find the path at its start, and where it ends.</summary>
    public void AddLeaving(int path, RoadLane start, RoadLane? end)
    {
        Entity endNode = end?.Node ?? Entity.Null;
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

    /// <summary>Before the lanes go. The graph forgets its part by itself.</summary>
    public void Remove(int path, RoadLane? start, RoadLane? end)
    {
        if (start is not null)
            RemoveLeaving(start, path);
        end?.Arriving.Remove(path);
        pathNodes.RemovePath(path);
    }

    /// <summary>For a lane that goes although paths of other pieces lead to it: from now on they lead nowhere.</summary>
    public void LoseEnd(RoadLane? lane)
    {
        foreach (int path in lane?.Arriving ?? [])
        {
            Entity start = pathNodes.TryToGetSourceNode(path);
            pathNodes.AddPath(path, start, Entity.Null);
            foreach (ref var leaving in entities.Buffer<PathConnectionElement>(start))
                if (leaving.GlobalPathIndex == path)
                    leaving.ConnectedNodeEntity = leaving.ConnectedSubNodeEntity = Entity.Null;
        }
    }

    void Connect(int path, int next)
    {
        graph.AddConnectedPath(path, next);
        graph.AddConnectedByPath(next, path);
    }

    void RemoveLeaving(RoadLane lane, int path)
    {
        var leaving = entities.Buffer<PathConnectionElement>(lane.Node);
        for (int i = leaving.Length - 1; i >= 0; i--)
            if (leaving[i].GlobalPathIndex == path)
                leaving.RemoveAt(i);
    }
}
