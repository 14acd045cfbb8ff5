/*
 * Builds a junction inside an existing road piece from a list of places, and writes all results
 * into the creator. Shared crosswalk values are set first, then the nodes are created, placed and
 * given lights. Paths follow, either those in the list or automatic ones, and last the crosswalks
 * of single nodes and their connections. Entry i of the list belongs to createdTrafficNodes[i] in
 * all these steps, so the two must keep the same order.
 */
namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>
    /// Turns the creator's piece into a junction with one node for each entry. Nodes without settings use those of the whole piece.
    /// </summary>
    public static void CreateIntersection(RoadSegmentCreator creator, List<NodeSettings> nodes, SegmentSettings? segmentSettings) =>
        CreateIntersectionInternal(creator, nodes, segmentSettings);

    /// <summary>
    /// A node's own settings replace segmentSettings as a whole, not value by value. Whether
    /// crosswalks are connected depends on segmentSettings alone.
    /// </summary>
    public static void CreateIntersectionInternal(RoadSegmentCreator creator, List<NodeSettings> nodes, SegmentSettings? segmentSettings)
    {
        segmentSettings ??= SegmentSettings.GetDefault();
        creator.Create(RoadSegmentType.CustomSegment);
        creator.customTrafficNodeSettings = true;
        SetCrosswalks(creator.Crosswalks, nodes, segmentSettings);
        creator.EnsureTrafficNodes(nodes.Count);
        if (nodes.Count == 2)
            creator.trafficLightCrossroad?.HasLights = false;

        // The piece moves before its nodes are placed, because a later move would carry child
        // nodes away from their places. Without nodes it stays where it is.
        if (nodes.Count > 0)
            creator.Transform.Position = GetInstersectionPos(nodes);
        for (var i = 0; i < nodes.Count; i++)
            PlaceNode(creator, creator.createdTrafficNodes[i], nodes[i], nodes[i].Settings ?? segmentSettings);
        if (nodes.Count > 2 && creator.trafficLightCrossroad is { } crossroad)
            ShareLights(crossroad, creator.createdTrafficNodes);

        // One node with given paths is enough to turn off automatic paths for the whole junction.
        if (!CreateGivenPaths(creator, nodes))
            creator.CreateAutoCrossroad();
        // The creator gives all nodes the same crosswalk.
        for (var i = 0; i < nodes.Count; i++)
            ApplyCrosswalkSettings(creator, creator.createdTrafficNodes[i], nodes[i].Settings ?? segmentSettings);
        if (segmentSettings.ConnectCrosswalks)
            creator.ProcessCrosswalkConnections();
        else
            creator.ClearCornerNodes();
    }

    static void SetCrosswalks(SegmentCrosswalkSettings crosswalks, List<NodeSettings> nodes, SegmentSettings segmentSettings)
    {
        var first = nodes.FirstOrDefault()?.Settings ?? segmentSettings;
        // Only these two switches are compared. Nodes that differ just in width, height, shape or
        // offset don't count as custom, and the shared values come from the first node.
        crosswalks.customCrossWalk = nodes.Exists(node => (node.Settings ?? segmentSettings) is var own
            && (own.AddCrosswalk != first.AddCrosswalk || own.AddPedestrianNodes != first.AddPedestrianNodes));
        // If the first node has no pedestrian nodes but the second does, this is still true, and
        // each node's own choice is applied later.
        crosswalks.addPedestrianNodes = crosswalks.customCrossWalk || first.AddPedestrianNodes;
        crosswalks.customCrossWalkOffset = first.CrosswalkOffset;
        crosswalks.crossWalkNodeShape = first.CrosswalkShapeType;
        crosswalks.crosswalkNodeWidth = first.CrosswalkWidth;
        crosswalks.crosswalkNodeHeight = first.CrosswalkHeight;
        crosswalks.connectCrosswalks = segmentSettings.ConnectCrosswalks;
        // Zero or less keeps the value that the piece already has, here and for the spacing and
        // route width below.
        if (segmentSettings.PedestrianCornerLineInterval > 0)
        {
            crosswalks.lineInterval = segmentSettings.PedestrianCornerLineInterval;
            crosswalks.lineNodeChanceSpawn = segmentSettings.PedestrianCornerSpawnChance;
            crosswalks.crosswalkConnectionType = CrosswalkConnectionType.AlongPath;
        }
        if (segmentSettings.PedestrianNodeSpacing > 0)
            crosswalks.nodeSpacing = segmentSettings.PedestrianNodeSpacing;
        if (segmentSettings.PedestrianRouteWidth > 0)
            crosswalks.pedestrianRouteWidth = segmentSettings.PedestrianRouteWidth;
    }

    static void PlaceNode(RoadSegmentCreator creator, TrafficNode node, NodeSettings place, BaseSettings settings)
    {
        node.Transform.Rotation = settings.InverseNodeRotation
            ? place.Rotation * TrafficNodeDataExtension.HalfTurn
            : place.Rotation;
        // The offset follows the final direction of the node, so the rotation must be set first. A
        // half turn also reverses the side to which the node moves.
        node.Transform.Position = place.Position + node.Transform.Forward * settings.Offset;
        ApplyNodeSettings(creator, node, settings, straight: false);
    }

    /// <summary>The first road and the one opposite share a light group. Pedestrians cross them while the other group is green.</summary>
    static void ShareLights(TrafficLightCrossroad crossroad, List<TrafficNode> nodes)
    {
        var first = nodes[0].Transform;
        var own = nodes[0].TrafficLightHandler?.RelatedLightIndex ?? 0;
        foreach (var node in nodes.Skip(1))
        {
            // With own = 0, a road that runs across gets group 1 and its crosswalk group 0; the
            // opposite road gets 0 and its crosswalk 1.
            var group = SegmentNodes.RunsAcross(first.Position, first.Forward, node.Transform.Position) ? (own + 1) % 2 : own;
            if (crossroad.AddLight(node, group))
                node.TrafficNodeCrosswalk?.SetLight(crossroad.GetTrafficLightHandler((group + 1) % 2));
        }
    }

    /// <summary>
    /// Creates the paths that the settings of the nodes contain, in place of those that the piece had before. Returns false if there are
    /// none.
    /// </summary>
    static bool CreateGivenPaths(RoadSegmentCreator creator, List<NodeSettings> nodes)
    {
        var firstGiven = nodes.FindIndex(static node => node.Paths is { Count: > 0 });
        if (firstGiven < 0)
            return false;
        // Reached only when there are paths to put in place; otherwise the old ones are left to
        // the caller.
        creator.ClearAutoPaths();
        for (var i = firstGiven; i < nodes.Count; i++)
        {
            var node = creator.createdTrafficNodes[i];
            if (nodes[i].Paths is { Count: > 0 } paths)
            {
                foreach (var path in paths)
                {
                    var created = CreatePath(creator, node, path);
                    node.AddPath(created, path.StartLaneIndex, reparent: true);
                }
            }
            else if (!(node.IsOneWay && node.IsEndOfOneWay))
            {
                // A node at the end of a one-way road needs no paths. For others the gap is only
                // logged, and the junction is still finished.
                Log.Info($"CreateIntersectionInternal. Segment '{creator.Object.Name}' {node.Object.Name} missing path data");
            }
        }
        return true;
    }
}
