namespace Streethaul.Sim.Roads;

/// <summary>Adds, inserts and removes the control nodes that shape a path.</summary>
public static class PathControlNodes
{
    /// <summary>A path never loses its last two nodes.</summary>
    const int FewestNodes = 2;

    public static Transform AddNode(this Path path)
    {
        var node = path.CreateNode();
        path.nodes.Add(node);
        return node;
    }

    public static Transform AddNode(this Path path, Vector3 position)
    {
        var node = path.AddNode();
        node.Position = position;
        return node;
    }

    /// <summary>Creates only the object. The path doesn't use it until it is added to the list of nodes.</summary>
    public static Transform CreateNode(this Path path) =>
        path.Object.Scene.Create(GetNodeName(path.nodes.Count), path.NodesParent.Object).Transform;

    public static Transform InsertNode(this Path path, int index, bool changeSiblingIndex = false)
    {
        var node = path.CreateNode();
        path.nodes.Insert(index, node);
        if (changeSiblingIndex)
            node.SiblingIndex = index;
        return node;
    }

    public static Transform InsertNode(this Path path, Vector3 spawnPosition, int index, bool copyPreviousNodeSettings = false) =>
        path.InsertNode(spawnPosition, index, out _, copyPreviousNodeSettings);

    /// <summary>
    /// Inserts a control node. If every control node has its own waypoint, only one waypoint is added, and the others keep their settings.
    /// Otherwise, all waypoints are created again.
    /// </summary>
    public static Transform InsertNode(
        this Path path,
        Vector3 spawnPosition,
        int index,
        out PathNode? pathNode,
        bool copyPreviousNodeSettings = false)
    {
        var oneToOne = path.nodes.Count == path.wayPoints.Count && path.WayPointsCountPerCurve == 2;
        var rotation = GetDirectionAt(path, index);
        var node = path.InsertNode(index, changeSiblingIndex: true);
        node.Place(spawnPosition, rotation);
        pathNode = null;
        if (oneToOne)
        {
            pathNode = path.AddWayPoint(spawnPosition, createNew: true, index, insertMode: true);
            if (copyPreviousNodeSettings && index >= 1)
                pathNode.Copy(path.wayPoints[index - 1]);
        }
        else
            path.CreatePath(createNewWaypoints: true);
        path.RenameNodes();
        return node;
    }

    /// <summary>The path's direction where a node would be inserted.</summary>
    static Quaternion GetDirectionAt(Path path, int index)
    {
        var end = Math.Clamp(index, 1, Math.Max(1, path.nodes.Count - 1));
        return end < path.nodes.Count
            ? MathUtilMethods.LookRotationSafe(path.nodes[end].Position - path.nodes[end - 1].Position)
            : Quaternion.Identity;
    }

    /// <summary>
    /// Inserts a node where the path is nearest to the point. Null if the point isn't beside the path, or if this isn't a straight path
    /// with a waypoint for each node.
    /// </summary>
    public static Transform? InsertNodeOnLineAtCustomPosition(this Path path, Vector3 sourceWorldPosition)
    {
        if (path.PathCurveType != PathCurveType.StraightLine || path.wayPoints.Count < 2 || path.wayPoints.Count != path.nodes.Count)
            return null;
        var points = path.WaypointPositionArray;
        var nearest = VectorExtensions.FindNearestPointOnLine(points, sourceWorldPosition);
        for (var i = 0; i + 1 < points.Length; i++)
            if (VectorExtensions.IsBetween3DSpace(points[i], points[i + 1], nearest))
                return path.InsertNode(nearest, i + 1, copyPreviousNodeSettings: true);
        return null;
    }

    public static void RemoveNodeAt(this Path path, int index, bool autoRecreatePath = true)
    {
        if (index < 0 || index >= path.nodes.Count || path.nodes.Count <= FewestNodes)
            return;
        var oneToOne = path.wayPoints.Count == path.nodes.Count;
        Remove(path.nodes, index, node => node.Object);
        if (!autoRecreatePath)
            return;
        if (!oneToOne)
        {
            path.CreatePath(createNewWaypoints: true);
            return;
        }
        Remove(path.wayPoints, index, waypoint => waypoint.Object);
        path.RenameNodes();
        path.RenameWaypoints();
    }

    static void Remove<T>(List<T> items, int index, Func<T, SceneObject> objectOf)
    {
        var removed = items[index];
        items.RemoveAt(index);
        objectOf(removed).DestroyNow();
    }

    /// <summary>Keeps only the first and the last control node, and the first and the last waypoint.</summary>
    public static void ClearOnPathNodesAndWaypoints(this Path path)
    {
        while (path.nodes.Count > 2)
            Remove(path.nodes, 1, node => node.Object);
        while (path.wayPoints.Count > 2)
            Remove(path.wayPoints, 1, waypoint => waypoint.Object);
    }

    /// <summary>Gives a curve a control node at each of its waypoints. Its shape doesn't change.</summary>
    public static void ConvertToStraightLine(this Path path)
    {
        if (path.PathCurveType == PathCurveType.StraightLine)
            return;
        path.PlaceNodes(path.WaypointPositionArray);
        path.PathCurveType = PathCurveType.StraightLine;
        path.WayPointsCountPerCurve = 2;
        path.CreatePath();
    }

    /// <summary>Moves the control nodes to these places. Missing ones are added, and surplus ones removed.</summary>
    internal static void PlaceNodes(this Path path, Vector3[] places)
    {
        while (path.nodes.Count < places.Length)
            path.AddNode();
        while (path.nodes.Count > Math.Max(places.Length, FewestNodes))
            Remove(path.nodes, path.nodes.Count - 1, node => node.Object);
        for (var i = 0; i < places.Length; i++)
            path.nodes[i].Position = places[i];
    }

    public static void RenameNodes(this Path path) => path.IterateNodes((node, index) => node.Object.Name = GetNodeName(index));

    public static string GetNodeName(int index) => $"Node{index + 1}";

    public static void IterateNodes(this Path path, Action<Transform> action, bool skipEdges = false) =>
        path.IterateNodes((node, _) => action(node), skipEdges);

    public static void IterateNodes(this Path path, Action<Transform, int> action, bool skipEdges = false)
    {
        var edge = skipEdges ? 1 : 0;
        for (var i = edge; i < path.nodes.Count - edge; i++)
            if (path.nodes[i].Object.Exists())
                action(path.nodes[i], i);
    }
}
