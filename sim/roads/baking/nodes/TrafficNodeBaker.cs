/*
 * Bakes each active TrafficNode into lane entities and one TrafficNodeScopeBakingData. Bake
 * creates the right lanes, then the left ones; for each lane, AddInnerPaths or AddExternalPaths
 * picks the authored paths that start there, with their target node and side, and hands them to
 * the shared BakedPaths. MoveTo then puts the collected data into the scope, from which BakedLanes
 * and BakedConnections work. The targets given here are whole nodes, which
 * BakedConnections.FindLane narrows down to lanes.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Turns an authored traffic node into its lanes, and stores these and their paths for the baking systems.</summary>
public sealed class TrafficNodeBaker : Baker<TrafficNode>
{
    /// <summary>
    /// Replaced at the start of each Bake, as its lists and ranges belong to a single node.
    /// </summary>
    BakedPaths paths = null!;

    /// <param name="checkCustomNode">Whether to check if a waypoint has its own traffic group.</param>
    public static PathOptions GetOptions(Path path, bool checkCustomNode)
    {
        var options = PathOptions.None;
        if (path.EnterOfCrossroad)
            options |= PathOptions.EnterOfCrossroad;
        if (path.Rail)
            options |= PathOptions.Rail;
        if (checkCustomNode && path.WayPoints.Any(waypoint => waypoint.CustomGroup))
            options |= PathOptions.HasCustomNode;
        return options;
    }

    protected override void Bake(TrafficNode node)
    {
        // Such a node gets no scope, so BakedConnections.FindLane gives Entity.Null for paths that
        // lead to it.
        if (!node.Enabled || !node.Object.IsActiveInHierarchy)
            return;
        if (node.TrafficLightCrossroad is null)
            BakingReport.Warn($"WARNING! Traffic node '{node.Object.Name}', {BakingReport.IdOf(node)} TrafficLightCrossroad is null");
        node.CheckForNullPaths();

        paths = new BakedPaths(Baking);
        var scope = new TrafficNodeScopeBakingData
        {
            TrafficNodeInstanceId = node.InstanceId,
            Position = node.Transform.Position,
            CrossWalkIndex = -1,
            IsOneWay = node.IsOneWay,
            IsEndOfOneWay = node.IsEndOfOneWay,
            RightLaneEntities = CreateLanes(node, external: false),
            LeftLaneEntities = CreateLanes(node, external: true),
            MergeScopeEntity = node.NodeIsMerged ? EntityOf(node.MergeNode) : Entity.Null,
        };
        // Has to follow both CreateLanes calls, which fill the lists, and precede AddComponent,
        // which stores the scope.
        paths.MoveTo(ref scope);
        Validate(node);

        var entity = EntityOf(node);
        AddComponent(entity, scope);
        AddComponent(entity, new TrafficNodeCrossroadRef { RelatedCrossroadEntity = EntityOf(node.TrafficLightCrossroad) });
    }

    TrafficNodeTempData[] CreateLanes(TrafficNode node, bool external)
    {
        // An element's position is its lane index; FindLane looks up ConnectedLaneIndex by it.
        var lanes = new TrafficNodeTempData[node.GetLaneCount(external)];
        for (var i = 0; i < lanes.Length; i++)
        {
            // If lane 0 adds 2 paths and lane 1 adds 3, their ranges are 0 to 2 and 2 to 5, ends
            // excluded. A lane without paths has an empty range.
            var first = paths.Count;
            var lane = TrafficNodeEntities.CreateLane(Baking, node, i, external ? -1 : 1);
            if (external)
                AddExternalPaths(node, lane, i);
            else
                AddInnerPaths(node, lane, i);
            // Temp is set for a merged node's external lanes, on which BakedLanes.Finish then
            // forbids spawning.
            lanes[i] = new TrafficNodeTempData
            {
                Entity = lane,
                MinPathSettingsIndex = first,
                MaxPathSettingsIndex = paths.Count,
                Temp = external && node.NodeIsMerged,
            };
        }
        return lanes;
    }

    void AddInnerPaths(TrafficNode node, Entity lane, int laneIndex)
    {
        // Without inner lanes, only a one-way node tries its external paths; the lanes of other
        // nodes get none.
        if (node.Lanes.Count == 0)
        {
            if (node.IsOneWay)
                AddOneWayPath(node, lane, laneIndex);
            return;
        }
        if (node.TryToGetLaneData(laneIndex, externalDirection: false) is not { } data)
        {
            BakingReport.Warn($"{GetInfoText(node)} doesn't have {laneIndex} lane index");
            return;
        }
        if (data.paths.Count == 0)
            BakingReport.Warn($"{GetInfoText(node)} lane {laneIndex} doesn't have paths");
        foreach (var path in data.paths)
        {
            if (path.IsDestroyed)
                continue;
            var endsOnPath = path.PathConnectionType == PathConnectionType.PathPoint;
            var target = endsOnPath ? NodeBehind(node, path) : path.ConnectedTrafficNode;
            // From a right lane of a two-way target's neighbour, true selects the target's right
            // lanes and false its left ones. A path that joins another counts as inversed even if
            // NodeBehind finds no node.
            var inversed = endsOnPath || target is not null && (target.IsOneWay || path.InversedSideConnection);
            paths.Add(path, lane, laneIndex, side: 1, EntityOf(target), inversed);
        }
    }

    /// <summary>A one-way road without inner paths continues on its external ones.</summary>
    void AddOneWayPath(TrafficNode node, Entity lane, int laneIndex)
    {
        // The pattern fails alike for a missing lane, no path and a destroyed one. Just the first
        // external path is used.
        if (node.TryToGetLaneData(laneIndex, externalDirection: true)?.paths.FirstOrDefault() is { IsDestroyed: false } path)
            paths.Add(path, lane, laneIndex, side: 1, EntityOf(path.ConnectedTrafficNode), inversedConnection: true);
        else if (node.ExternalLanes.Count > 0)
            BakingReport.Warn($"{GetInfoText(node)} LaneIndex {laneIndex} OneWay External path is null");
    }

    /// <summary>The node at whose lane the joined path starts.</summary>
    static TrafficNode? NodeBehind(TrafficNode node, Path path)
    {
        // If the joined path starts at a merged node, the target is the node merged with it.
        if (path.ConnectedPath is { IsDestroyed: false } joined)
            return joined.SourceTrafficNode is { NodeIsMerged: true } merged ? merged.MergeNode : joined.SourceTrafficNode;
        BakingReport.Warn($"{GetInfoText(node)} Path {path.Object.Name} Connected path not found");
        return null;
    }

    void AddExternalPaths(TrafficNode node, Entity lane, int laneIndex)
    {
        // A merged node's own external paths aren't read: its external lane gets just the short
        // path to the node at the same position.
        if (node.MergeNode.Exists())
        {
            paths.AddMerge(node, lane, laneIndex);
            return;
        }
        if (node.ExternalLanes.Count == 0)
            return;
        if (node.TryToGetLaneData(laneIndex, externalDirection: true) is not { } data)
        {
            BakingReport.Warn(
                $"WARNING! {GetInfoText(node)}, External lanes: out of lane capacity {node.ExternalLanes.Count} LaneIndex {laneIndex}");
            return;
        }
        foreach (var path in data.paths)
        {
            if (!LeadsToLane(node, path, laneIndex))
                continue;
            // LeadsToLane has made sure that the target exists. From an external lane, an inversed
            // path ends on a two-way target's left lanes, otherwise on its right ones.
            var target = path.ConnectedTrafficNode!;
            if (target.NodeIsMerged)
                paths.AddMerge(target, lane, laneIndex);
            else
                paths.Add(path, lane, laneIndex, side: -1, EntityOf(target), path.CanUseInverseConnection && path.InversedSideConnection);
        }
    }

    static bool LeadsToLane(TrafficNode node, Path path, int laneIndex)
    {
        if (path.IsDestroyed)
        {
            BakingReport.Warn($"WARNING! {GetInfoText(node)} External PathIndex {laneIndex} is null");
            return false;
        }
        if (path.ConnectedTrafficNode is not { IsDestroyed: false } target)
        {
            var source = path.SourceTrafficNode is { } start ? $"'{start.Object.Name}' {BakingReport.IdOf(start)}" : "'Null'";
            BakingReport.Warn($"WARNING! {GetInfoText(node)}, SourceNode {source} Path '{path.Object.Name}' {BakingReport.IdOf(path)}. "
                + $"External PathIndex {laneIndex} connected node is null");
            return false;
        }
        // The lanes to count are those on the side where the path arrives. For a one-way target,
        // IsEndOfOneWay decides this, whatever the path says.
        var endsOnExternalSide = target.IsOneWay ? target.IsEndOfOneWay : path.InversedSideConnection;
        var laneCount = target.GetLaneCount(endsOnExternalSide);
        // With 2 lanes, indexes 0 and 1 pass, and so does -1, for which FindLane returns the node
        // itself. With IgnoreEmptyLanes, higher ones pass too, and FindLane falls back to the node
        // if it has no such lane.
        if (path.ConnectedLaneIndex < laneCount || target.IgnoreEmptyLanes)
            return true;
        BakingReport.Warn($"WARNING! {GetInfoText(node)} missed connected lane index {target.Object.Name}. "
            + $"Connected Node Lane Count {laneCount} Requested External LaneIndex {laneIndex}");
        return false;
    }

    /// <summary>
    /// Only reports; the node is baked as it is.
    /// </summary>
    static void Validate(TrafficNode node)
    {
        if (node.TrafficNodeType == TrafficNodeType.TriggerLight && node.Get<TrafficNodeLightTriggerAuthoring>() is null)
            Log.Warning(
                $"WARNING! {GetInfoText(node)} is of type '{node.TrafficNodeType}', but doesn't have the required 'TrafficNodeLightTriggerAuthoring' component");
        if (!node.HasRightLanes && node.Lanes.Count > 0)
            BakingReport.Warn($"WARNING! {GetInfoText(node)} has invalid right lanes");
        if (!node.HasLeftLanes && node.ExternalLanes.Count > 0)
            BakingReport.Warn($"WARNING! {GetInfoText(node)} has invalid left lanes");
    }

    static string GetInfoText(TrafficNode node) =>
        $"Crossroad: '{node.CrossroadName}' TrafficNode: {node.Object.Name} {BakingReport.IdOf(node)}";

    Entity EntityOf(SceneComponent? component) => GetEntity(component, TransformUse.None);
}
