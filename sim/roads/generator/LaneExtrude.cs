namespace Streethaul.Sim.Roads;

/// <summary>
/// Adds a one-way road to a custom segment, between some lanes of a node and a new node. From inner lanes, cars drive to the new node; on
/// external lanes, they arrive from it. Call <see cref="StartLaneExtrude"/> first, and <see cref="CreateLaneExtrude"/> at the end of the
/// road.
/// </summary>
public sealed class LaneExtrude
{
    /// <summary>How far the pointer has to move before a lane becomes a road, in metres.</summary>
    public const float StartDragDistance = 1;

    readonly RoadSegmentCreator creator;

    LaneExtrude(RoadSegmentCreator creator, TrafficNode node, int laneIndex, bool external)
    {
        this.creator = creator;
        SourceExtrudeNode = node;
        SourceExtrudeLaneIndex = laneIndex;
        ExtrudeExternal = external;
        StartDragPosition = node.GetLanePosition(laneIndex, leftLane: external);
        ExtrudeNodeRotation = external ? node.Transform.Rotation : node.Transform.Rotation * Rotations.Yaw(180);
    }

    public ExtrudeState CurrentExtrudeState { get; private set; } = ExtrudeState.WaitingForDrag;
    public TrafficNode SourceExtrudeNode { get; }
    public int SourceExtrudeLaneIndex { get; }
    public bool ExtrudeExternal { get; }
    public Vector3 StartDragPosition { get; }
    public Vector3 CurrentDragPosition { get; private set; }

    /// <summary>
    /// Until the new road has an end, the direction of traffic on the lane. From then on, the rotation of the node at the end.
    /// </summary>
    public Quaternion ExtrudeNodeRotation { get; private set; }
    public Vector3 ExtrudeNodeForward => Vector3.Transform(Vector3.UnitZ, ExtrudeNodeRotation);

    /// <summary>How far the bend of the new road is moved.</summary>
    public Vector3 HandleOffset { get; set; }

    /// <summary>
    /// The greatest number of lanes that the new road can have: the dragged one, and all between it and the middle of the old road.
    /// </summary>
    public int MaxExtrudeLaneCount => SourceExtrudeLaneIndex + 1;
    public int CurrentExtrudeCount => Math.Min(MaxExtrudeLaneCount, creator.roadSegmentCreatorConfig.ExtrudeLaneCount);

    public static LaneExtrude StartLaneExtrude(RoadSegmentCreator creator, TrafficNode node, int laneIndex, bool external) =>
        new(creator, node, laneIndex, external);

    public void DragTo(Vector3 position)
    {
        CurrentDragPosition = position;
        if (Vector3.Distance(position.OnGround(), StartDragPosition.OnGround()) > StartDragDistance)
            CurrentExtrudeState = ExtrudeState.IsDrag;
    }

    /// <summary>The point at which the new road bends between its two ends.</summary>
    public Vector3 GetExtrudeSplinePoint(Vector3 source, Vector3 target, bool includeOffset)
    {
        var corner = PathAttachHelper.GetSplineCornerPoint(
            source,
            target,
            -SourceExtrudeNode.Transform.Forward,
            -ExtrudeNodeForward,
            allowClosestPoint: false);
        return includeOffset ? corner + HandleOffset : corner;
    }

    /// <summary>Creates the node at the end of the new road. Its forward axis points out of the segment.</summary>
    public TrafficNode CreateLaneExtrude(Vector3 end, Quaternion rotation)
    {
        CurrentExtrudeState = ExtrudeState.Creating;
        var node = creator.CreateTrafficNode(creator.GetEmptyIndex());
        node.Transform.Place(end, rotation);
        ExtrudeNodeRotation = rotation;
        node.IsOneWay = true;
        node.IsEndOfOneWay = !ExtrudeExternal;
        node.LaneCount = CurrentExtrudeCount;
        node.LaneWidth = SourceExtrudeNode.LaneWidth;
        node.Resize();
        for (var i = 0; i < node.LaneCount; i++)
            Join(node, i, SourceExtrudeLaneIndex - node.LaneCount + 1 + i);
        CurrentExtrudeState = ExtrudeState.Default;
        return node;
    }

    void Join(TrafficNode node, int lane, int sourceLane)
    {
        var path = ExtrudeExternal
            ? creator.CreatePath(PathDirectionType.Right, node, SourceExtrudeNode, TurnCurveType.BezierCube, lane, sourceLane)
            : creator.CreatePath(PathDirectionType.Right, SourceExtrudeNode, node, TurnCurveType.BezierCube, sourceLane, lane);
        var (near, far) = ExtrudeExternal ? (path.EndPosition, path.StartPosition) : (path.StartPosition, path.EndPosition);
        path.Nodes[1].Position = GetExtrudeSplinePoint(near, far, includeOffset: true);
        path.CreatePath();
        path.SourceTrafficNode!.AddPath(path, ExtrudeExternal ? lane : sourceLane);
    }
}
