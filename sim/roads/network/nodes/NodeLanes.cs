namespace Streethaul.Sim.Roads;

/// <summary>Finds the lanes and paths of a node. An index outside a list is allowed, and finds nothing.</summary>
public static class NodeLanes
{
    internal static List<LaneArray> GetLaneList(this TrafficNode node, bool external) => external ? node.ExternalLanes : node.Lanes;

    /// <summary>The number of lanes that the node should have. The closed side of a one-way road has none.</summary>
    public static int GetLaneCount(this TrafficNode node, bool externalLanes)
    {
        if (externalLanes)
            return node.HasLeftLanes ? node.ExternalLaneCount : 0;
        return node.HasRightLanes ? node.LaneCount : 0;
    }

    /// <summary>Whether paths of the road piece can end at the node.</summary>
    public static bool AvailableForInnerConnection(this TrafficNode node) => node.HasLeftLanes;

    /// <summary>Whether paths from outside the piece can end at the node.</summary>
    public static bool AvailableForOuterConnection(this TrafficNode node) => node.HasRightLanes;

    public static bool LaneExist(this TrafficNode node, int laneIndex, bool externalDirection, bool checkForEmptyPaths)
    {
        var lanes = node.GetLaneList(externalDirection);
        return laneIndex >= 0 && laneIndex < lanes.Count && (!checkForEmptyPaths || lanes[laneIndex].paths.Count > 0);
    }

    public static LaneArray? TryToGetLaneData(this TrafficNode node, int laneIndex, bool externalDirection) =>
        node.LaneExist(laneIndex, externalDirection, checkForEmptyPaths: false) ? node.GetLaneList(externalDirection)[laneIndex] : null;

    public static Path? TryToGetPath(
        this TrafficNode node,
        int sourceLaneIndex,
        int targetLaneIndex,
        TrafficNode targetNode,
        bool externalDirection) =>
        node.TryToGetLaneData(sourceLaneIndex, externalDirection)?.paths
            .Find(path => path.Exists() && path.ConnectedTrafficNode == targetNode && path.ConnectedLaneIndex == targetLaneIndex);

    public static bool AlreadyHasPath(
        this TrafficNode node,
        int sourceLaneIndex,
        int targetLaneIndex,
        TrafficNode targetNode,
        bool externalDirection) =>
        node.TryToGetPath(sourceLaneIndex, targetLaneIndex, targetNode, externalDirection) is not null;

    public static bool HasPath(this TrafficNode node, Path path, bool externalDirection) =>
        node.GetLaneIndexOfPath(path, externalDirection) != -1;

    /// <summary>-1 if the path starts on none of these lanes.</summary>
    public static int GetLaneIndexOfPath(this TrafficNode node, Path path, bool externalDirection) =>
        node.GetLaneList(externalDirection).FindIndex(lane => lane.paths.Contains(path));

    public static int GetLaneIndexOfPathCheckAll(this TrafficNode node, Path path)
    {
        var inner = node.GetLaneIndexOfPath(path, externalDirection: false);
        return inner != -1 ? inner : node.GetLaneIndexOfPath(path, externalDirection: true);
    }

    public static bool IsExternalPath(this TrafficNode node, Path path) => !node.HasPath(path, externalDirection: false);

    /// <summary>Index of the path among those that start on its lane.</summary>
    public static int GetLocalLaneIndexOfPath(this TrafficNode node, Path path, bool externalDirection) =>
        node.TryToGetLaneData(node.GetLaneIndexOfPath(path, externalDirection), externalDirection)?.paths.IndexOf(path) ?? -1;

    public static Path? GetAnyPath(this TrafficNode node, bool external) =>
        node.GetLaneList(external).SelectMany(lane => lane.paths).LastOrDefault(path => path.Exists());

    public static bool HasAtleastOneLane(this TrafficNode node, bool external) => node.GetAnyPath(external) is not null;

    /// <summary>The index counts the paths of all inner lanes.</summary>
    public static Path? GetPathByAbsoluteIndex(this TrafficNode node, int absoluteIndex) =>
        absoluteIndex < 0 ? null : node.Lanes.SelectMany(lane => lane.paths).ElementAtOrDefault(absoluteIndex);

    public static Path? GetPathByLocalIndex(this TrafficNode node, int laneIndex, int localIndex, bool externalLanes)
    {
        var lane = node.TryToGetLaneData(laneIndex, externalLanes);
        return lane is not null && localIndex >= 0 && localIndex < lane.paths.Count ? lane.paths[localIndex] : null;
    }

    /// <summary>Null for a lane without paths.</summary>
    public static IReadOnlyList<Path>? GetAllPathsAtLane(this TrafficNode node, int laneIndex, bool externalLanes) =>
        node.LaneExist(laneIndex, externalLanes, checkForEmptyPaths: true) ? node.GetLaneList(externalLanes)[laneIndex].paths : null;

    public static int GetPathCountAtLane(this TrafficNode node, int laneIndex, bool externalLanes) =>
        node.GetAllPathsAtLane(laneIndex, externalLanes)?.Count ?? 0;

    /// <summary>The neighbour to which the first external path leads.</summary>
    public static TrafficNode? TryToGetConnectedExternalNode(this TrafficNode node) =>
        node.ExternalLanes.SelectMany(lane => lane.paths)
            .FirstOrDefault(path => path.Exists() && path.ConnectedTrafficNode.Exists())?.ConnectedTrafficNode;

    public static (int LaneIndex, bool External) GetClosestLane(this TrafficNode node, Vector3 worldPos) =>
        node.GetClosestLane(worldPos, out _);

    /// <summary>Returns lane -1 if the node has none. Of two equally near lanes, the first one counts; inner lanes come first.</summary>
    public static (int LaneIndex, bool External) GetClosestLane(this TrafficNode node, Vector3 worldPos, out Vector3 position)
    {
        if (worldPos.IsNone())
            throw new ArgumentException("GetClosestLane worldPos is Vector.zero");
        var nearest = new NearestLane(worldPos);
        foreach (var (laneIndex, external, _) in node.GetLanes(includeExternal: true, checkForExist: false))
            nearest.Compare(laneIndex, external, node.GetLanePosition(laneIndex, external));
        position = nearest.Position;
        return (nearest.Lane, nearest.IsExternal);
    }
}
