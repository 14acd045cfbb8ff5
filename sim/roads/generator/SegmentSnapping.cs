using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Aligns road pieces with a grid, and places their parts on the ground. If the ground
/// was created in the same frame, call <see cref="PhysicsWorld.Sync"/> first.
/// </summary>
public static class SegmentSnapping
{
    // ---- on the grid ----

    /// <summary>Number of grid squares that a piece covers along x and along z.</summary>
    public static (int X, int Z) GetSegmentSize(bool evenSizeSnapping) => evenSizeSnapping ? (2, 2) : (1, 1);

    public static void SnapObject(Transform objectToSnap, bool evenSizeSnapping, float customSnapSize) =>
        PositionHelper.RoundObjectPositionToTile(objectToSnap, GetSegmentSize(evenSizeSnapping), customSnapSize);

    public static Vector3 SnapPosition(Vector3 objectToSnap, bool evenSizeSnapping, float customSnapSize) =>
        PositionHelper.RoundPositionToTile(objectToSnap, GetSegmentSize(evenSizeSnapping), customSnapSize);

    /// <summary>The position to which a dragged object snaps.</summary>
    public static Vector3 SnapDragged(
        this RoadSegmentCreatorConfig config,
        Vector3 position,
        SnapObjectType dragged = SnapObjectType.TrafficNode) =>
        config.AutoSnapPosition && config.SnapObjectType.HasFlag(dragged)
            ? SnapPosition(position, config.AddHalfOffsetObject, config.AutoSnapCustomSize)
            : position;

    /// <param name="before">The node's height before it was dragged.</param>
    /// <param name="ground">Height of the ground below the node now.</param>
    public static float GetDraggedHeight(this RoadSegmentCreator creator, float before, float ground) =>
        creator.lockYAxisMove ? before
        : creator.roundYPosition ? MathF.Round(ground / creator.roundYValue) * creator.roundYValue
        : ground;

    public static Quaternion RoundDragged(this RoadSegmentCreatorConfig config, Quaternion rotation)
    {
        if (!config.AutoRoundRotation)
            return rotation;
        var ahead = Vector3.Transform(Vector3.UnitZ, rotation);
        var yaw = Rotations.Degrees(MathF.Atan2(ahead.X, ahead.Z));
        return Rotations.Yaw(MathF.Round(yaw / config.RoundAngle) * config.RoundAngle);
    }

    /// <summary>Snaps only if the config says so.</summary>
    public static void TryToSnapSegmentPosition(this RoadSegmentCreator creator)
    {
        var config = creator.roadSegmentCreatorConfig;
        if (config.SnapSegmentPosition)
            SnapObject(creator.Transform, config.AddHalfOffset, config.CustomSnapSize);
    }

    // ---- on the ground ----

    public static void SnapToSurface(
        this RoadSegmentCreator creator,
        Transform sourceTransform,
        float surfaceOffset = 0,
        bool includeRotation = false,
        SceneObject? customSnapObject = null)
    {
        var config = creator.roadSegmentCreatorConfig;
        var from = sourceTransform.Position + Vector3.UnitY * config.SnapRaycastStartHeight;
        SnapUtils.SnapToSurface(
            sourceTransform,
            config.SnapLayerMask,
            surfaceOffset,
            includeRotation,
            customSnapObject,
            config.SnapRaycastStartHeight);
        if (config.DebugCast)
            ShownRays.Add(creator.Object.Scene, from, sourceTransform.Position);
    }

    /// <summary>Places a new piece on the ground. Only a custom straight road follows the slopes.</summary>
    public static void SnapSegment(this RoadSegmentCreator creator)
    {
        if (creator.GetTempPath(0) is not { } middle)
        {
            creator.SnapToSurface(creator.Transform, creator.roadSegmentCreatorConfig.SnapSurfaceOffset);
            return;
        }
        if (creator.IsOnGround(middle))
            return;
        middle.ConvertToStraightLine();
        creator.AlignCustomPath();
    }

    static bool IsOnGround(this RoadSegmentCreator creator, Path middle)
    {
        const float inexact = 0.05f; // metres
        var config = creator.roadSegmentCreatorConfig;
        var physics = PhysicsWorld.Of(creator.Host);
        var length = middle.GetPathLength();
        for (float along = 0; along <= length; along += creator.minWaypointOffset)
        {
            var position = PathHelper.GetPosition(middle, along / length);
            if (PathAttachHelper.CastPoint(physics, position, out var hit, config.SnapLayerMask)
                && MathF.Abs(hit.Point.Y + config.SnapSurfaceOffset - position.Y) > inexact)
                return false;
        }
        return true;
    }

    /// <summary>Points at which the ground below a straight line changes its slope.</summary>
    static List<Vector3> FindBends(this RoadSegmentCreator creator, Vector3 from, Vector3 to)
    {
        var config = creator.roadSegmentCreatorConfig;
        return PathAttachHelper.GetPointsAlongSurface(
            PhysicsWorld.Of(creator.Host),
            from,
            to,
            config.SnapLayerMask,
            creator.minWaypointOffset,
            creator.angleThreshold,
            config.SnapSurfaceOffset);
    }

    /// <summary>Places a piece's nodes, paths and walkways on the ground. The creator moves to the nodes' average height.</summary>
    public static void SnapNodes(this RoadSegmentCreator creator, bool includeRotation = false, SceneObject? customSnapObject = null)
    {
        var config = creator.roadSegmentCreatorConfig;
        if (creator.TrafficNodeCount == 0)
            return;
        creator.IterateAllNodes(node => creator.SnapToSurface(node.Transform, config.SnapSurfaceOffset, includeRotation, customSnapObject));
        float[] heights = [.. creator.createdTrafficNodes.Select(node => node.Transform.Position.Y)];
        creator.Transform.Position = creator.Transform.Position with { Y = heights.Average() };
        for (var i = 0; i < heights.Length; i++)
        {
            var node = creator.createdTrafficNodes[i].Transform;
            node.Position = node.Position with { Y = heights[i] };
        }
        creator.IterateAllTrafficNodesPath(path =>
            PathAttachHelper.SnapToSurface(path, config.SnapLayerMask, config.SnapSurfaceOffset, customSnapObject));
        creator.SnapCornerNodes(customSnapObject);
    }

    public static void SnapCornerNodes(this RoadSegmentCreator creator, SceneObject? customSnapObject = null)
    {
        foreach (var node in creator.cornerPedestrianNodes)
            if (node.Exists())
                creator.SnapToSurface(node.Transform, customSnapObject: customSnapObject);
    }

    // ---- custom straight roads ----

    /// <summary>
    /// Places a straight road on the ground: its two ends, and the control nodes of its middle line. If one end is selected, the other one
    /// isn't moved.
    /// </summary>
    public static void SnapToSurfaceCustomPath(this RoadSegmentCreator creator, SceneObject? customSnapObject = null)
    {
        if (creator.GetTempPath(0) is not { } middle)
            return;
        var offset = creator.roadSegmentCreatorConfig.SnapSurfaceOffset;
        var selected = creator.straightRoadSelectedNodeIndex;
        for (var i = selected == StraightRoadNode.Node2 ? 1 : 0; i < middle.Nodes.Count - (selected == StraightRoadNode.Node1 ? 1 : 0); i++)
            creator.SnapToSurface(middle.Nodes[i], offset, customSnapObject: customSnapObject);
        if (selected != StraightRoadNode.Node2)
            creator.SnapToSurface(creator.createdTrafficNodes[0].Transform, offset, includeRotation: true, customSnapObject);
        if (selected != StraightRoadNode.Node1)
            creator.SnapToSurface(creator.createdTrafficNodes[1].Transform, offset, includeRotation: true, customSnapObject);
        creator.RecalculateCustomPath(recreatePath: false);
        creator.SnapCornerNodes(customSnapObject);
    }

    /// <summary>Places the road on the ground, with a new control node wherever the slope changes.</summary>
    public static void AlignCustomPath(this RoadSegmentCreator creator, SceneObject? customSnapObject = null)
    {
        if (creator.GetTempPath(0) is not { } middle)
            return;
        for (var i = middle.Nodes.Count - 1; i > 0; i--)
        {
            var bends = creator.FindBends(middle.Nodes[i - 1].Position, middle.Nodes[i].Position);
            for (var bend = bends.Count - 1; bend >= 0; bend--)
                middle.InsertNode(i).Position = bends[bend];
        }
        middle.RenameNodes();
        middle.CreatePath(createNewWaypoints: true);
        creator.SnapToSurfaceCustomPath(customSnapObject);
    }
}
