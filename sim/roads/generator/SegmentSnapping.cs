using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Puts pieces of road on a grid, and their parts on the ground. Call
/// <see cref="PhysicsWorld.Sync"/> before, if the ground was made in the same frame.
/// </summary>
public static class SegmentSnapping
{
    const float SlopeThreshold = 2; // degrees
    const float SlopeInterval = 1; // metres

    // ---- on the grid ----

    /// <summary>As many tiles along x and along z.</summary>
    public static (int X, int Z) GetSegmentSize(bool evenSizeSnapping) => evenSizeSnapping ? (2, 2) : (1, 1);

    public static void SnapObject(Transform objectToSnap, bool evenSizeSnapping, float customSnapSize) =>
        PositionHelper.RoundObjectPositionToTile(objectToSnap, GetSegmentSize(evenSizeSnapping), customSnapSize);

    public static Vector3 SnapPosition(Vector3 objectToSnap, bool evenSizeSnapping, float customSnapSize) =>
        PositionHelper.RoundPositionToTile(objectToSnap, GetSegmentSize(evenSizeSnapping), customSnapSize);

    /// <summary>Where something that is dragged comes to lie.</summary>
    public static Vector3 SnapDragged(this RoadSegmentCreatorConfig config, Vector3 position) =>
        config.AutoSnapPosition ? SnapPosition(position, config.AddHalfOffsetObject, config.AutoSnapCustomSize) : position;

    public static Quaternion RoundDragged(this RoadSegmentCreatorConfig config, Quaternion rotation)
    {
        if (!config.AutoRoundRotation)
            return rotation;
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, rotation);
        float yaw = Rotations.Degrees(MathF.Atan2(ahead.X, ahead.Z));
        return Rotations.Yaw(MathF.Round(yaw / config.RoundAngle) * config.RoundAngle);
    }

    /// <summary>Does as the config says.</summary>
    public static void TryToSnapSegmentPosition(this RoadSegmentCreator creator)
    {
        RoadSegmentCreatorConfig config = creator.roadSegmentCreatorConfig;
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
        RoadSegmentCreatorConfig config = creator.roadSegmentCreatorConfig;
        SnapUtils.SnapToSurface(
            sourceTransform,
            config.SnapLayerMask,
            surfaceOffset,
            includeRotation,
            customSnapObject,
            config.SnapRaycastStartHeight);
    }

    /// <summary>Drops the nodes of a piece, its paths and its walkways. The creator moves to the height of their middle.</summary>
    public static void SnapNodes(this RoadSegmentCreator creator, bool includeRotation = false, SceneObject? customSnapObject = null)
    {
        RoadSegmentCreatorConfig config = creator.roadSegmentCreatorConfig;
        if (creator.TrafficNodeCount == 0)
            return;
        creator.IterateAllNodes(node => creator.SnapToSurface(node.Transform, config.SnapSurfaceOffset, includeRotation, customSnapObject));
        float[] heights = [.. creator.createdTrafficNodes.Select(node => node.Transform.Position.Y)];
        creator.Transform.Position = creator.Transform.Position with { Y = heights.Average() };
        for (int i = 0; i < heights.Length; i++)
        {
            Transform node = creator.createdTrafficNodes[i].Transform;
            node.Position = node.Position with { Y = heights[i] };
        }
        creator.IterateAllTrafficNodesPath(path =>
            PathAttachHelper.SnapToSurface(path, config.SnapLayerMask, config.SnapSurfaceOffset, customSnapObject));
        creator.SnapCornerNodes(customSnapObject);
    }

    public static void SnapCornerNodes(this RoadSegmentCreator creator, SceneObject? customSnapObject = null)
    {
        foreach (PedestrianNode node in creator.cornerPedestrianNodes)
            if (node.Exists())
                creator.SnapToSurface(node.Transform, customSnapObject: customSnapObject);
    }

    // ---- custom straight roads ----

    /// <summary>Drops the control nodes of the middle line and both nodes of the road.</summary>
    public static void SnapToSurfaceCustomPath(this RoadSegmentCreator creator, SceneObject? customSnapObject = null)
    {
        if (creator.GetTempPath(0) is not { } middle)
            return;
        float offset = creator.roadSegmentCreatorConfig.SnapSurfaceOffset;
        middle.IterateNodes(node => creator.SnapToSurface(node, offset, customSnapObject: customSnapObject));
        creator.IterateAllNodes(node => creator.SnapToSurface(node.Transform, offset, includeRotation: true, customSnapObject));
        creator.RecalculateCustomPath(recreatePath: false);
        creator.SnapCornerNodes(customSnapObject);
    }

    /// <summary>The same, with a new control node wherever the ground changes its slope.</summary>
    public static void AlignCustomPath(this RoadSegmentCreator creator, SceneObject? customSnapObject = null)
    {
        if (creator.GetTempPath(0) is not { } middle)
            return;
        RoadSegmentCreatorConfig config = creator.roadSegmentCreatorConfig;
        PhysicsWorld physics = PhysicsWorld.Of(creator.Host);
        for (int i = middle.Nodes.Count - 1; i > 0; i--)
        {
            List<Vector3> bends = PathAttachHelper.GetPointsAlongSurface(
                physics,
                middle.Nodes[i - 1].Position,
                middle.Nodes[i].Position,
                config.SnapLayerMask,
                SlopeInterval,
                SlopeThreshold,
                config.SnapSurfaceOffset);
            for (int bend = bends.Count - 1; bend >= 0; bend--)
                middle.InsertNode(i).Position = bends[bend];
        }
        middle.RenameNodes();
        middle.CreatePath(createNewWaypoints: true);
        creator.SnapToSurfaceCustomPath(customSnapObject);
    }
}
