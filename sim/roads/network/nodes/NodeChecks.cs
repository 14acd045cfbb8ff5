/*
 * Looks for gaps in a node's lanes and paths and reports them, without changing the node.
 * NodeBaking.Complete calls LogMistakes as its last step, which runs the separate checks in turn;
 * none of them stops the others. Destroyed paths and listed lanes without paths are errors, the
 * rest are warnings. CheckExternalConnection is not part of that run: it answers its caller with
 * true or false, and looks only at nodes with locked path creation.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Logs what is missing at a node. Baking skips the faulty part and continues.</summary>
public static class NodeChecks
{
    public static string GetHeader(this TrafficNode node) => $"TrafficNode {ObjectUtils.InstanceIdText} <b>{node.InstanceId}</b>";

    public static string GetCrossroadName(this TrafficNode node) =>
        node.TrafficLightCrossroad.Exists() ? node.TrafficLightCrossroad.Object.Name : "Unknown crossroad";

    internal static void LogMistakes(this TrafficNode node)
    {
        node.CheckForNullPaths();
        if (node.HasRightLanes && node.Lanes.Count == 0 && !node.IgnoreEmptyLanes)
            LogNoRightLanes(node);
        if (node.MergeNodeMode)
            LogBadMerge(node);
        LogEmptyLanes(node);
        LogStrayPaths(node);
    }

    /// <summary>Each lane in the lists must have paths, and none that were destroyed.</summary>
    public static void CheckForNullPaths(this TrafficNode node)
    {
        CheckForNullPaths(node, node.Lanes, "Right");
        CheckForNullPaths(node, node.ExternalLanes, "Left");
    }

    static void CheckForNullPaths(TrafficNode node, List<LaneArray> lanes, string side)
    {
        var hint = TrafficObjectFinderMessage.GetMessage();
        // Walks the lists by index instead of through GetPaths, which would skip the very paths
        // that are looked for.
        for (var i = 0; i < lanes.Count; i++)
        {
            var lane =
                $"{node.GetCrossroadName()} TrafficNode '{node.Object.Name}' {ObjectUtils.InstanceIdText} {node.InstanceId} {side} Lane '{i}'";
            if (lanes[i].paths.Count == 0)
                Log.Error($"{lane} is empty{hint}");
            for (var j = 0; j < lanes[i].paths.Count; j++)
                if (!lanes[i].paths[j].Exists())
                    Log.Error($"{lane} Local index '{j}' is null{hint}");
        }
    }

    static void LogNoRightLanes(TrafficNode node)
    {
        var advice = node.TrafficNodeType == TrafficNodeType.Default
            ? " Make sure this node has the right-hand paths, otherwise, enable 'DestroyVehicle' type if you want the car to be destroyed in a dead end."
            : "";
        Warn($"{node.GetHeader()} has empty <b>right lanes</b> (green arrow).{advice}");
    }

    static void LogBadMerge(TrafficNode node)
    {
        // The distance is measured only if the other node exists. It is compared squared, so
        // MaxMergeDistanceSq has to be a squared length too.
        if (!node.MergeNode.Exists())
            Warn($"{node.GetHeader()} merge node is null.");
        else if (Vector3.DistanceSquared(node.Transform.Position, node.MergeNode.Transform.Position) > TrafficNode.MaxMergeDistanceSq)
            Warn($"{node.GetHeader()} merge nodes is too far away, connect these nodes with external paths.");
    }

    /// <summary>Logs empty lanes only if other lanes of the same direction have paths.</summary>
    static void LogEmptyLanes(TrafficNode node)
    {
        // A direction with no lane in use is left out. With 3 lanes and paths on 0 and 2, lane 1
        // is logged; with paths on none of them, nothing is logged here.
        var goesIn = node.HasRightLanes && node.HasAtleastOneLane(external: false);
        var goesOut = node.HasLeftLanes && !node.MergeNodeMode && node.HasAtleastOneLane(external: true);
        // Missing lanes have to come through to be reported, so checkForExist is off. The iterator
        // can leave out the external side but not the inner one, hence the extra test of goesIn.
        foreach (var (laneIndex, external, _) in node.GetLanes(includeExternal: goesOut, checkForExist: false))
            if ((external || goesIn) && !node.LaneExist(laneIndex, external, checkForEmptyPaths: true))
                Warn($"{node.GetHeader()} {(external ? "left" : "right")} lane '{laneIndex}' null or empty.");
    }

    static void LogStrayPaths(TrafficNode node)
    {
        // Searches the children of the node's object, since a path that is in no lane cannot be
        // found through the lists. An index of -1 means that neither side holds it.
        foreach (var path in node.Object.GetInChildren<Path>())
            if (node.GetLaneIndexOfPathCheckAll(path) == -1)
                Warn($"{node.GetHeader()} found not assigned path {ObjectUtils.InstanceIdText} {path.InstanceId}"
                    + " delete this path or assign it in the Inspector in the correct lane field in the TrafficNode.");
    }

    /// <summary>
    /// For nodes whose external paths were created by hand. Returns false if one of them leads nowhere, or if they are missing.
    /// </summary>
    public static bool CheckExternalConnection(this TrafficNode node)
    {
        if (!node.LockPathAutoCreation || !node.HasLeftLanes)
            return true;
        var isSound = true;
        var count = 0;
        foreach (var (path, _, external) in node.GetPaths(includeExternal: true))
        {
            if (!external)
                continue;
            // Counted before the connection is tested, so a path that leads nowhere is not
            // reported as missing as well. Destroyed paths do not arrive here and do not count.
            count++;
            if (path.HasConnection)
                continue;
            isSound = false;
            Warn(
                $"Crossroad '{node.CrossroadName}'. TrafficNode '{node.Object.Name}' {node.InstanceId} InstanceID. Path '{path.Object.Name}' "
                + $"{ObjectUtils.InstanceIdText} {path.InstanceId} connection is null. Fix the connection for this path or uncheck 'Lock path auto creation' in the TrafficNode settings.");
        }
        // Without paths the loop leaves isSound true, so only a node of type Default fails for
        // having none.
        if (count > 0 || node.TrafficNodeType != TrafficNodeType.Default)
            return isSound;
        Warn(
            $"Crossroad '{node.CrossroadName}' TrafficNode '{node.Object.Name}' {node.InstanceId} InstanceID. Has no paths, but external connection is locked."
            + " Uncheck 'Lock path auto creation' in the TrafficNode settings.");
        return false;
    }

    static void Warn(string mistake) => Log.Warning(mistake + TrafficObjectFinderMessage.GetMessage());
}
