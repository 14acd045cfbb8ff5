namespace Streethaul.Sim.Roads;

/// <summary>Connects the open end of a road piece with the node that it faces.</summary>
public static class NodeConnection
{
    /// <summary>
    /// Connects the node with the neighbour that it faces, if there is one. If nodes were created or moved in the same frame, call
    /// <see cref="PhysicsWorld.Sync"/> first.
    /// </summary>
    public static void ConnectSegments(this TrafficNode node, TrafficNode.AutoConnectionSettings settings = default)
    {
        if (node.LockPathAutoCreation || !node.HasLeftLanes)
            return;
        if (node.CastConnectedNode(settings) is not { } connected)
            return;
        if (node.IsCorrectDirConnection(connected, sourceRight: false, targetRight: false) || node.CanMerge(connected, settings))
            node.ConnectNodes(connected, settings);
    }

    /// <summary>Separates the node from its neighbour. Its paths stay if automatic changes are locked.</summary>
    public static void Separate(this TrafficNode node)
    {
        if (node.TryToGetConnectedExternalNode() is { } neighbour && neighbour.Exists())
            node.DisconnectCrosswalk(neighbour);
        if (node.LockPathAutoCreation)
            return;
        node.ClearExternalPaths();
        node.UnselectMerge(auto: true, makeDefaultConnection: true);
    }

    /// <summary>Like <see cref="ConnectSegments"/>, but also searches at other angles, and replaces an existing connection.</summary>
    public static void ForceConnectSegments(this TrafficNode node, bool report = true)
    {
        if (node.LockPathAutoCreation)
        {
            if (!node.CheckExternalConnection() && report)
                Log.Info("TrafficNode auto-path creation is locked");
            return;
        }
        node.AutoPathIsCreated = false;
        node.ConnectSegments(new() { MultiAngleRaycast = true });
    }

    /// <summary>
    /// Merges two nodes, or creates a path from each external lane of the first to the second. Returns false if there was nothing to do.
    /// </summary>
    public static bool ConnectNodes(
        this TrafficNode node,
        TrafficNode connected,
        TrafficNode.AutoConnectionSettings settings,
        bool force = false,
        bool doubleConnection = false)
    {
        if (doubleConnection)
            connected.ConnectNodes(node, settings, force);
        if (node.TrafficLightCrossroad.Exists() && node.TrafficLightCrossroad == connected.TrafficLightCrossroad)
            return false;
        var merge = node.CanMerge(connected, settings);
        if (settings.ConnectCrosswalks && !merge && node.CanConnectCrosswalkTo(connected))
            node.ConnectCrosswalk(connected);
        if (!node.HasLeftLanes || (node.AutoPathIsCreated && !merge && !force))
            return false;
        if (merge)
        {
            node.ClearExternalPaths();
            node.SetMerge(connected);
            return true;
        }
        var old = node.ExternalLanes;
        node.ExternalLanes = [];
        if (node.MergeNodeMode)
            node.UseExternalPaths();
        for (var lane = 0; lane < node.GetLaneCount(externalLanes: true); lane++)
        {
            var path = node.CreateExternalPath(connected, lane, settings);
            if (lane < old.Count && old[lane].paths.FirstOrDefault() is { } former && former.Exists())
                path.CopySettingsOf(former);
        }
        NodePaths.ClearPaths(old, allowClearArray: true);
        node.AutoPathIsCreated = true;
        return true;
    }

    public static bool CanMerge(this TrafficNode node, TrafficNode connected, TrafficNode.AutoConnectionSettings settings) =>
        settings.AllowMerge && Vector3.Distance(node.Transform.Position, connected.Transform.Position) < settings.MergeDistance;

    static void UseExternalPaths(this TrafficNode node)
    {
        node.MergeNode = null;
        node.ExternalConnection = TrafficNode.ExternalConnectionType.Path;
    }

    /// <summary>If the neighbour has fewer lanes, the outer paths all end on its last lane.</summary>
    static Path CreateExternalPath(this TrafficNode node, TrafficNode connected, int lane, TrafficNode.AutoConnectionSettings settings)
    {
        var o = node.Object.Scene.Create(node.PathTemplate ?? PathHelper.GetPathTemplate(), node.Object);
        o.Name = $"PathExt{lane}";
        var lastLane = Math.Max(connected.GetLaneCount(externalLanes: false) - 1, 0);
        var path = PathHelper.CreateConnectedStraightPath(
            o.Get<Path>()!,
            node,
            connected,
            lane,
            Math.Min(lane, lastLane),
            settings.WaypointStepOffset);
        if (settings is { WaypointStepOffset: > 0, ExternalSubNodes: true })
            for (var i = 1; i < path.WayPoints.Count - 1; i++)
                path.WayPoints[i].SpawnNode = true;
        return path;
    }

    static void CopySettingsOf(this Path path, Path former)
    {
        path.PathSpeedLimit = former.PathSpeedLimit;
        path.TrafficGroupMask = former.TrafficGroupMask.GetClone();
        path.ResetSpeedLimit();
        foreach (var (waypoint, old) in path.WayPoints.Zip(former.WayPoints))
        {
            waypoint.CustomGroup = old.CustomGroup;
            if (old.CustomGroup)
                waypoint.TrafficGroupMask = old.TrafficGroupMask;
            waypoint.SpeedLimit = old.SpeedLimit;
        }
    }
}
