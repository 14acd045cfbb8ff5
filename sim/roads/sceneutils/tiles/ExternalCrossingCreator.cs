/*
 * Replaces branching lanes between road pieces by real junctions. FindCrossings starts at nodes
 * with a branching external lane and follows external paths to gather the connected nodes into
 * groups, which are shown as boxes until they are used. Create builds a junction from each group,
 * merged with the old nodes, and copies the old external paths to the merged nodes. It searches by
 * itself if no groups are waiting, and empties the list at the end, so the next call searches
 * anew.
 */
namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Finds places where lanes between road pieces split into several paths
/// without a junction, and builds a junction there, which gets these paths.
/// </summary>
public sealed class ExternalCrossingCreator : SceneComponent
{
    public sealed class ExternalCrossing
    {
        /// <summary>The middle of the nodes.</summary>
        public Vector3 Position;
        public List<TrafficNode> Nodes = [];
    }

    /// <summary>Size of the debug box round each place, in metres.</summary>
    const float ShownSize = 20;

    /// <summary>
    /// Nodes already reached in the current search, so that none gets into two groups.
    /// </summary>
    readonly HashSet<TrafficNode> ignoreNodes = [];

    public List<ExternalCrossing> Crossings { get; } = [];

    /// <summary>Created by the last call of <see cref="Create"/>.</summary>
    public List<Path> NewPaths { get; } = [];

    protected override void EachFrame()
    {
        foreach (var crossing in Crossings)
            DebugDraw.Box(new Bounds(crossing.Position, new Vector3(ShownSize)), Color.White);
    }

    public void FindCrossings()
    {
        Crossings.Clear();
        ignoreNodes.Clear();
        foreach (var node in ObjectUtils.FindObjectsOfType<TrafficNode>())
        {
            // A search starts only where a lane really splits, that is, where it has at least two
            // paths.
            if (ignoreNodes.Contains(node) || !node.HasLeftLanes || !node.ExternalLanes.Exists(lane => lane.paths.Count > 1))
                continue;
            var crossing = new ExternalCrossing();
            FindConnected(node, crossing.Nodes);
            // Two connected nodes are just a road. They stay in ignoreNodes, so they aren't
            // searched again.
            if (crossing.Nodes.Count < 3)
                continue;
            crossing.Position =
                crossing.Nodes.Aggregate(Vector3.Zero, (sum, found) => sum + found.Transform.Position) / crossing.Nodes.Count;
            Crossings.Add(crossing);
        }
    }

    /// <summary>
    /// Goes depth first along external paths. Paths can lead in circles, and the recursion ends
    /// because a node that was reached before returns at once.
    /// </summary>
    void FindConnected(TrafficNode node, List<TrafficNode> found)
    {
        if (!ignoreNodes.Add(node))
            return;
        found.Add(node);
        node.IterateExternalPaths(path =>
        {
            if (path.ConnectedTrafficNode.Exists())
                FindConnected(path.ConnectedTrafficNode, found);
        });
    }

    public void Create(Template segmentTemplate)
    {
        if (Crossings.Count == 0)
            FindCrossings();
        // Without a parent for the new junctions nothing is built, and the groups found stay for
        // another call.
        if (ObjectUtils.FindObjectOfType<RoadParent>() is not { } roads)
        {
            Log.Error("RoadParent not found");
            return;
        }
        NewPaths.Clear();
        for (var i = 0; i < Crossings.Count; i++)
        {
            var crossroad = RoadSceneUtils.CreateIntersectionWithTemplate(segmentTemplate, Crossings[i].Nodes,
                new RoadSceneUtils.SegmentSettings(connectCrosswalks: true), autoMerge: true, $"GeneratedCrossing{i + 1}");
            // The junction's automatic paths must go before the old ones are moved in, or both
            // would lead across it.
            crossroad.ClearAutoPaths();
            crossroad.Transform.SetParent(roads.Transform);
            foreach (var node in Crossings[i].Nodes)
                MovePaths(node);
        }
        Crossings.Clear();
    }

    /// <summary>Moves the paths from a node of the old pieces to the junction's node at the same position.</summary>
    void MovePaths(TrafficNode node)
    {
        // Set by the automatic merge when the junction was created, so this must not run earlier.
        var start = node.MergeNode!;
        foreach (var (path, laneIndex, external) in node.GetPaths(includeExternal: true))
        {
            // A path can be moved only if its target was merged too, as the copy has to end at a
            // node of the junction.
            if (!external || path.ConnectedTrafficNode?.MergeNode is not { } end)
                continue;
            var copy = Copy(path);
            copy.SourceTrafficNode = start;
            copy.ConnectedTrafficNode = end;
            start.AddPath(copy, laneIndex, reparent: true);
            NewPaths.Add(copy);
        }
        // Comes after the loop, since the copies are made from these paths.
        node.ClearExternalPaths();
    }

    static Path Copy(Path path)
    {
        var copy = path.Object.Scene.Create(PathHelper.GetPathTemplate()).Get<Path>()!;
        copy.Object.Name = path.Object.Name;
        copy.Transform.Place(path.Transform.Position, path.Transform.Rotation);
        copy.ConnectedLaneIndex = path.ConnectedLaneIndex;
        copy.CopySettings(path);
        foreach (var node in path.Nodes)
            copy.AddNode(node.Position);
        // Needs the settings and nodes from above to create the waypoints. Only then can the data
        // of the old waypoints be copied, pair by pair in order.
        copy.CreatePath(createNewWaypoints: true);
        foreach (var (waypoint, old) in copy.WayPoints.Zip(path.WayPoints))
        {
            waypoint.Copy(old);
            waypoint.CustomGroup = old.CustomGroup;
        }
        return copy;
    }
}
