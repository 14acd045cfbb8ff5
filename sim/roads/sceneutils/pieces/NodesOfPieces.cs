/*
 * Puts per-node settings onto traffic nodes, joins new pieces to the roads beside them, and
 * instantiates piece templates. ApplyNodeSettings fills in lanes and divider, passes the crosswalk
 * on to ApplyCrosswalkSettings and then resizes the node; straight pieces call
 * ApplyCrosswalkSettings directly, as their lanes are set through the creator. The small helpers
 * work out the middle or length of a piece. InstantiateTemplate only places and names a piece,
 * unless a segment type is given to build it as well.
 */
namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{

    /// <summary>
    /// Sets the lanes and the crosswalk of a node. In straight pieces, the creator sets lane counts that differ by direction.
    /// </summary>
    public static void ApplyNodeSettings(RoadSegmentCreator creator, TrafficNode node, BaseSettings settings, bool straight)
    {
        node.LaneCount = settings.LaneCount;
        node.LaneWidth = settings.LaneWidth;
        // A custom count replaces LaneCount and can differ by direction, for example 2 own and 1
        // external lane. With the default value, the common LaneCount stays.
        if (!straight && settings.CustomLaneCount != default)
        {
            node.LaneCountType = LaneCountType.Custom;
            node.LaneCount = settings.CustomLaneCount.Own;
            node.ExternalLaneCount = settings.CustomLaneCount.External;
        }
        node.IsOneWay = settings.IsOneWay;
        node.IsEndOfOneWay = settings.IsOneWay && settings.IsEndOfOneWay;
        // Traffic ends here, so the node's own paths are removed, while external ones stay.
        if (node.IsEndOfOneWay)
            node.ClearPaths(external: false, allowClearArray: true);
        node.DividerWidth = settings.DividerWidth > 0.01f ? settings.DividerWidth : 0;
        ApplyCrosswalkSettings(creator, node, settings);
        // Comes last, because lane counts, lane width and divider must already have their final
        // values.
        node.Resize();
    }

    static void ApplyCrosswalkSettings(RoadSegmentCreator creator, TrafficNode node, BaseSettings settings)
    {
        creator.SetPedestrianEnabledState(node.TempCreatorLocalIndex, settings.AddPedestrianNodes);
        creator.SetCrosswalkEnabledState(node, settings.HasCrosswalk);
        // This offset belongs to the creator and not to the node, so the node handled last
        // determines it.
        if (creator.Crosswalks.customCrossWalk)
            creator.Crosswalks.customCrossWalkOffset = settings.CrosswalkOffset;
        node.HasCrosswalk = settings.HasCrosswalk;
        node.TrafficNodeCrosswalk?.Lay(node, new(
            settings.AddPedestrianNodes,
            settings.HasCrosswalk,
            settings.CrosswalkShapeType,
            settings.CrosswalkWidth,
            settings.CrosswalkHeight,
            settings.CrosswalkOffset));
    }

    /// <summary>How new pieces are connected with the nodes beside their ends.</summary>
    public static TrafficNode.AutoConnectionSettings GetMergeSettings() =>
        new() { MaxConnectionLength = 3, AllowMerge = true, MergeDistance = 2 };

    static void ConnectToNeighbours(RoadSegmentCreator creator)
    {
        // The sync must come first, so that the nodes look for neighbours with the new pieces in
        // their current positions.
        PhysicsWorld.Of(creator.Host).Sync();
        creator.IterateAllNodes(node => node.ConnectSegments(GetMergeSettings()));
    }

    /// <summary>
    /// The mean of the node positions, so the list must not be empty. Nodes at x = 0, 0 and 30 give
    /// 10, not 15.
    /// </summary>
    public static Vector3 GetInstersectionPos(List<NodeSettings> nodes) =>
        nodes.Aggregate(Vector3.Zero, (sum, node) => sum + node.Position) / nodes.Count;

    public static Vector3 GetSplinePos(List<NodeSettings> nodes) => (nodes[0].Position + nodes[^1].Position) / 2;
    public static float GetDistance(List<Vector3> points) => RoadUtils.GetLineLength(points);

    /// <summary>Keeps the position in the world. Does nothing without a parent.</summary>
    public static void SetParent(Transform transform, Transform? parent)
    {
        if (parent is not null)
            transform.SetParent(parent);
    }

    /// <summary>Creates an empty piece.</summary>
    public static RoadSegmentCreator InstantiateTemplate(
        Scene scene,
        Template template,
        Vector3 position,
        string name = "",
        Action<SceneObject>? onCreated = null)
    {
        var piece = scene.Create(template);
        piece.Transform.Position = position;
        if (name != "")
            piece.Name = name;
        // Runs when position and name are set, but before the creator component is looked up.
        onCreated?.Invoke(piece);
        return piece.Get<RoadSegmentCreator>() ?? throw new ArgumentException($"Template '{template.Name}' has no RoadSegmentCreator");
    }

    public static RoadSegmentCreator InstantiateTemplate(
        Scene scene,
        Template template,
        Vector3 position,
        RoadSegmentType segmentType,
        string name = "")
    {
        var creator = InstantiateTemplate(scene, template, position, name);
        creator.Create(segmentType);
        return creator;
    }
}
