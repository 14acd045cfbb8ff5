namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Lanes of a traffic node: where they lie, which one is nearest, and which paths use them.</summary>
public static class TrafficNodeDataExtension
{
    internal static readonly Quaternion HalfTurn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

    public static LaneIterator GetLanes(this TrafficNodeData node, bool includeExternal) => new(node, includeExternal);

    public static void IterateAllLanes(this TrafficNodeData node, Action<int, bool>? callback, bool includeExternal)
    {
        foreach (var (lane, isExternal) in node.GetLanes(includeExternal))
            callback?.Invoke(lane, isExternal);
    }

    /// <summary>The number of lanes on one side. The closed side of a one-way road has none.</summary>
    public static int GetLaneCount(this TrafficNodeData node, bool external)
    {
        if (external)
            return node.HasLeftLanes ? node.ExternalLaneCount : 0;
        return node.HasRightLanes ? node.LaneCount : 0;
    }

    /// <summary>Whether paths of the node's own road piece can end at the node.</summary>
    public static bool AvailableForInnerConnection(this TrafficNodeData node) => node.HasLeftLanes;

    public static void SetPositionAndRotation(this TrafficNodeData node, Vector3 position, Quaternion rotation)
    {
        node.Position = position;
        node.Rotation = rotation;
    }

    /// <summary>Position of an own lane at the node.</summary>
    public static Vector3 GetRightSidePoint(this TrafficNodeData node, int lane) =>
        node.Position + node.Right * node.Lanes.OwnOffset(lane);

    /// <summary>Position of an external lane at the node.</summary>
    public static Vector3 GetLeftSidePoint(this TrafficNodeData node, int lane) =>
        node.Position + node.Right * node.Lanes.ExternalOffset(lane);

    public static Vector3 GetLanePosition(this TrafficNodeData node, int lane, bool left) =>
        left ? node.GetLeftSidePoint(lane) : node.GetRightSidePoint(lane);

    /// <summary>Position of a lane at the node of a one-way road.</summary>
    public static Vector3 GetOneWaypoint(this TrafficNodeData node, int lane) => node.GetOneWaypoint(lane, node.IsEndOfOneWay);

    /// <param name="lane">Counts the lanes of both sides together, from the node's right, or from its left if flipped.</param>
    public static Vector3 GetOneWaypoint(this TrafficNodeData node, int lane, bool flip) =>
        node.Position + node.Right * node.Lanes.AcrossRoad(lane, flip);

    /// <summary>Returns lane -1 if the node has none. Of two equally near lanes, the first one counts; own lanes come first.</summary>
    public static (int Lane, bool IsExternal) GetClosestLane(this TrafficNodeData node, Vector3 worldPosition, out Vector3 position)
    {
        if (worldPosition.IsNone())
            throw new ArgumentException("GetClosestLane worldPos is Vector.zero");
        return node.NearestLane(worldPosition, out position);
    }

    /// <summary>Also accepts the world's origin, which <see cref="GetClosestLane"/> refuses.</summary>
    internal static (int Lane, bool IsExternal) NearestLane(this TrafficNodeData node, Vector3 point, out Vector3 position)
    {
        var nearest = new NearestLane(point);
        foreach (var (lane, isExternal) in node.GetLanes(includeExternal: true))
            nearest.Compare(lane, isExternal, node.GetLanePosition(lane, isExternal));
        position = nearest.Position;
        return (nearest.Lane, nearest.IsExternal);
    }

    /// <summary>The direction in which cars drive on one side's lanes.</summary>
    /// <param name="side">-1 for the external lanes, 1 for the node's own.</param>
    public static Quaternion GetNodeRotation(this TrafficNodeData node, int side)
    {
        var looksOut = node.IsOneWay ? node.IsEndOfOneWay : side == -1;
        return looksOut ? node.Rotation : node.Rotation * HalfTurn;
    }

    /// <summary>
    /// Whether the position lies to the right of a car that enters the piece at this node. If inverse, of a car that leaves the piece.
    /// </summary>
    public static bool IsRight(this TrafficNodeData node, Vector3 worldPosition, bool inverse)
    {
        var forward = inverse ? node.Forward : -node.Forward;
        return Angles.Turn(forward, (worldPosition - node.Position).Normalized()) > 0;
    }

    public static void GetSourcePathsNonAlloc(this TrafficNodeData node, int sourceLane, List<PathData> paths)
    {
        foreach (var path in node.Owner!.GetNodePaths(node))
            if (path.SourceLaneIndex == sourceLane)
                paths.Add(path);
    }

    public static void GetSourcePathsNonAlloc(this TrafficNodeData node, int sourceLane, List<PathData> paths, bool external)
    {
        foreach (var path in node.Owner!.GetNodePaths(node))
            if (path.SourceLaneIndex == sourceLane && path.External == external)
                paths.Add(path);
    }

    /// <summary>Adds the piece's paths that end on the node's lane.</summary>
    public static void GetAllPathsConnectedToNonAlloc(this TrafficNodeData node, int lane, List<PathData> paths)
    {
        var index = node.Owner!.GetNodeIndex(node);
        foreach (var path in node.Owner.AllPaths)
            if (path.ConnectedNodeIndex == index && path.ConnectedLaneIndex == lane)
                paths.Add(path);
    }

    public static RoadSceneUtils.NodeSettings GetSettings(this TrafficNodeData node)
    {
        var settings = new RoadSceneUtils.BaseSettings
        {
            LaneCount = node.LaneCount,
            CustomLaneCount = node.CustomLaneCount ? node.LaneCountData : default,
            LaneWidth = node.LaneWidth,
            DividerWidth = node.DividerWidth,
            IsOneWay = node.IsOneWay,
            IsEndOfOneWay = node.IsEndOfOneWay,
            AddPedestrianNodes = node.AddPedestrianNodes,
            AddCrosswalk = node.AddCrosswalk,
            CrosswalkOffset = node.CrosswalkOffset,
        };
        return new RoadSceneUtils.NodeSettings(node.Position, node.Rotation, settings, paths: null);
    }

    /// <summary>Copies the position and the shape of the road, but neither owner nor paths.</summary>
    public static void Clone(this TrafficNodeData source, TrafficNodeData destination, bool inverse)
    {
        destination.Position = source.Position;
        destination.Rotation = source.Rotation;
        destination.LaneCountData = source.LaneCountData;
        destination.LaneWidth = source.LaneWidth;
        destination.DividerWidth = source.DividerWidth;
        destination.IsOneWay = source.IsOneWay;
        destination.IsEndOfOneWay = source.IsEndOfOneWay;
        destination.AddPedestrianNodes = source.AddPedestrianNodes;
        destination.AddCrosswalk = source.AddCrosswalk;
        destination.CrosswalkOffset = source.CrosswalkOffset;
        if (inverse)
            destination.InverseNode();
    }

    /// <summary>Turns the node round, so that it describes the same road end for the piece on the other side.</summary>
    public static void InverseNode(this TrafficNodeData node)
    {
        if (node.IsOneWay)
            node.IsEndOfOneWay = !node.IsEndOfOneWay;
        node.Rotation *= HalfTurn;
        node.CrosswalkOffset.Z = -node.CrosswalkOffset.Z;
        node.LaneCountData = node.LaneCountData.Swap();
    }

    /// <summary>Own lanes first, then external ones if they are included.</summary>
    public struct LaneIterator(TrafficNodeData node, bool includeExternal)
    {
        readonly int ownCount = node.GetLaneCount(external: false);
        readonly int externalCount = includeExternal ? node.GetLaneCount(external: true) : 0;
        int index = -1;

        public readonly (int Lane, bool IsExternal) Current => index < ownCount ? (index, false) : (index - ownCount, true);
        public readonly LaneIterator GetEnumerator() => this;
        public bool MoveNext() => ++index < ownCount + externalCount;
    }
}
