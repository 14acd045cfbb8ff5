namespace Streethaul.Sim.Roads;

/// <summary>Adds paths to the lanes of a node, and removes them.</summary>
public static class NodePaths
{
    /// <summary>
    /// Adds a path to a lane, and creates missing lanes up to this one. Returns false if the path is already there, or if the road is
    /// one-way and has no lanes in that direction.
    /// </summary>
    public static bool AddPath(
        this TrafficNode node,
        Path newPath,
        int laneIndex,
        bool reparent = false,
        bool isExternalLane = false,
        bool lockAutoPath = false)
    {
        if (!(isExternalLane ? node.HasLeftLanes : node.HasRightLanes))
        {
            ReportWrongDirection(node, newPath, isExternalLane);
            return false;
        }
        List<LaneArray> lanes = [.. node.GetLaneList(isExternalLane).Select(lane => new LaneArray { paths = lane.paths })];
        while (lanes.Count <= laneIndex)
            lanes.Add(new LaneArray());
        var added = lanes[laneIndex].paths.TryToAdd(newPath);
        if (isExternalLane)
        {
            node.ExternalLanes = lanes;
            node.AutoPathIsCreated = true;
            node.LockPathAutoCreation |= lockAutoPath;
        }
        else
        {
            node.Lanes = lanes;
        }
        if (reparent && node.PathParent is { } parent)
            newPath.Transform.SetParent(parent);
        return added;
    }

    static void ReportWrongDirection(TrafficNode node, Path path, bool isExternalLane)
    {
        var crossroad = node.TrafficLightCrossroad.Exists() ? node.TrafficLightCrossroad.Object.Name : "";
        Log.Error(
            $"Trying to add '{(isExternalLane ? "ExternalLane" : "DefaultLane")}' type path '{path.Object.Name}' to an IsOneWay {node.IsOneWay} & "
            + $"IsEndOfOneWay {node.IsEndOfOneWay} TrafficNode '{node.Object.Name}' {ObjectUtils.InstanceIdText} {node.InstanceId} "
            + $"{(isExternalLane ? "" : " ")}Crossroad {crossroad}{TrafficObjectFinderMessage.GetMessage()}");
    }

    public static bool DestroyPath(
        this TrafficNode node,
        int sourceLaneIndex,
        int targetLaneIndex,
        TrafficNode targetNode,
        bool externalDirection)
    {
        if (node.TryToGetPath(sourceLaneIndex, targetLaneIndex, targetNode, externalDirection) is not { } path)
            return false;
        node.TryToRemovePath(path);
        PathHelper.DestroyPath(path);
        return true;
    }

    /// <summary>Doesn't destroy the path. If the last lane becomes empty, it is removed too.</summary>
    public static bool TryToRemovePath(this TrafficNode node, Path path)
    {
        var fromInner = RemovePath(node.Lanes, path);
        var fromExternal = RemovePath(node.ExternalLanes, path);
        return fromInner || fromExternal;
    }

    static bool RemovePath(List<LaneArray> lanes, Path path)
    {
        LaneArray? lane = lanes.Find(lane => lane.paths.Remove(path));
        if (lane is null)
            return false;
        if (lane.paths.Count == 0 && lane == lanes[^1])
            lanes.RemoveAt(lanes.Count - 1);
        if (!lanes.Exists(lane => lane.paths.Exists(path => path.Exists())))
            lanes.Clear();
        return true;
    }

    /// <summary>Destroys the paths of one direction, and returns their number.</summary>
    public static int ClearPaths(this TrafficNode node, bool external, bool allowClearArray) =>
        ClearPaths(node.GetLaneList(external), allowClearArray);

    public static int ClearPaths(List<LaneArray> lanes, bool allowClearArray)
    {
        var count = 0;
        foreach (var lane in lanes)
        {
            Path[] paths = [.. lane.paths.Where(path => path.Exists())];
            lane.paths.Clear();
            foreach (var path in paths)
                path.Object.DestroyNow();
            count += paths.Length;
        }
        if (allowClearArray)
            lanes.Clear();
        return count;
    }

    public static void ClearExternalPaths(this TrafficNode node) => node.ClearPaths(external: true, allowClearArray: true);

    /// <summary>Removes the lanes that lead against the direction of a one-way road. Their paths aren't destroyed.</summary>
    public static void ClearEmptyLanes(this TrafficNode node)
    {
        if (node.IsOneWay)
            node.GetLaneList(!node.IsEndOfOneWay).Clear();
    }

    public static void SetPathParent(this TrafficNode node, Transform newParent) =>
        node.IterateAllPaths(path => path.Transform.SetParent(newParent), includeExternal: false);

    /// <summary>Allows automatic connection to change the node again.</summary>
    public static void ResetNode(this TrafficNode node)
    {
        if (!node.LockPathAutoCreation)
            node.AutoPathIsCreated = false;
    }
}
