namespace Streethaul.Sim.Roads;

/// <summary>
/// The parts of a baked traffic node, for the baking systems. It belongs to the node's own entity; cars drive to the entities of its lanes.
/// <see cref="PathTempSettingsDatas"/> has one entry for each path. The entry stores which part of each of the last three arrays belongs to
/// the path.
/// </summary>
[BakingOnly]
public struct TrafficNodeScopeBakingData
{
    public int TrafficNodeInstanceId;
    public Vector3 Position;

    /// <summary>The node's index among all nodes. It is also the index of the node's crosswalk.</summary>
    public int CrossWalkIndex;
    public bool IsOneWay;
    public bool IsEndOfOneWay;

    /// <summary>The inner lanes.</summary>
    public TrafficNodeTempData[] RightLaneEntities;

    /// <summary>The external lanes.</summary>
    public TrafficNodeTempData[] LeftLaneEntities;

    /// <summary>The neighbouring road piece's node at the same position, with which this one is merged, or none.</summary>
    public Entity MergeScopeEntity;
    public PathTempSettingsData[] PathTempSettingsDatas;
    public RouteNodeData[] WayPoints;
    public TempIntersectPointData[] IntersectPoints;
    public TempSubTrafficNodeData[] SubNodes;

    /// <summary>Whether the merged node's lanes replace the external lanes, which only lead to that node at the same position.</summary>
    public bool TempNode;

    public readonly bool HasMerge => MergeScopeEntity != Entity.Null;
    public readonly int LaneCount => Math.Max(RightLaneEntities.Length, LeftLaneEntities.Length);

    public readonly bool IsCreated(bool isLeft) => !isLeft || !TempNode;

    /// <summary>The lanes of a side. If the merged node's lanes replace those on the left, returns those on the right.</summary>
    public readonly TrafficNodeTempData[] GetLaneEntities(bool isLeft) =>
        isLeft && IsCreated(isLeft) ? LeftLaneEntities : RightLaneEntities;

    /// <summary>The lanes on which cars arrive.</summary>
    public readonly TrafficNodeTempData[] GetMainLaneEntities() =>
        IsOneWay && IsEndOfOneWay && !HasMerge ? LeftLaneEntities : RightLaneEntities;

    /// <summary>
    /// Returns the same as <see cref="GetMainLaneEntities"/>, but those of the merged node if its lanes replace the lanes of this one.
    /// </summary>
    public readonly TrafficNodeTempData[] GetCurrentLaneEntities(EntityManager entityManager) =>
        TempNode && HasMerge
            ? entityManager.Read<TrafficNodeScopeBakingData>(MergeScopeEntity).GetMainLaneEntities()
            : GetMainLaneEntities();

    public readonly Entity GetCurrentLaneEntity(EntityManager entityManager, int laneIndex) =>
        GetCurrentLaneEntities(entityManager) is { Length: > 0 } lanes ? lanes[laneIndex].Entity : Entity.Null;

    public readonly int LanePathsCount(int laneIndex, bool rightPath)
    {
        var lanes = rightPath ? RightLaneEntities : LeftLaneEntities;
        return laneIndex < lanes.Length ? lanes[laneIndex].MaxPathSettingsIndex - lanes[laneIndex].MinPathSettingsIndex : 0;
    }
}

/// <summary>A lane of a node, and the range of its paths among those of the node.</summary>
public struct TrafficNodeTempData
{
    public Entity Entity;
    public int MinPathSettingsIndex;
    public int MaxPathSettingsIndex;

    /// <summary>Whether this is an external lane of a merged node.</summary>
    public bool Temp;
}

/// <summary>A path that starts at the node. The second index of each range isn't part of the range.</summary>
public struct PathTempSettingsData
{
    /// <summary>-1 for the path between two merged nodes.</summary>
    public int InstanceId;

    /// <summary>Id of the path that this one joins, or -1.</summary>
    public int ConnectedPathInstanceId;

    /// <summary>Id of the node at which the path ends, or -1.</summary>
    public int ConnectedNodeInstanceId;
    public int GlobalPathIndex;
    public int MinPathWaypointIndex, MaxPathWaypointIndex;
    public int MinIntersectPointIndex, MaxIntersectPointIndex;
    public int MinSubNodeIndex, MaxSubNodeIndex;

    /// <summary>The path as the road graph will have it.</summary>
    public PathData Path;

    /// <summary>The lane of the last node; -1 for none.</summary>
    public int ConnectedLaneIndex;
    public bool InversedConnection;

    public int LaneIndex { readonly get => Path.SourceLaneIndex; set => Path.SourceLaneIndex = value; }
    public float PathLength { readonly get => Path.PathLength; set => Path.PathLength = value; }
    public int Priority { readonly get => Path.Priority; set => Path.Priority = value; }
    public PathOptions Options { readonly get => Path.Options; set => Path.Options = value; }
    public PathCurveType PathCurveType { readonly get => Path.PathCurveType; set => Path.PathCurveType = value; }
    public PathRoadType PathRoadType { readonly get => Path.PathRoadType; set => Path.PathRoadType = value; }
    public PathConnectionType PathConnectionType { readonly get => Path.PathConnectionType; set => Path.PathConnectionType = value; }
    public TrafficGroupType TrafficGroup { readonly get => Path.TrafficGroup; set => Path.TrafficGroup = value; }
}

/// <summary>A waypoint at which cars may be spawned. It has its own traffic node.</summary>
public struct TempSubTrafficNodeData
{
    public Entity Entity;
    public int LocalWaypointIndex;
}

public struct TempIntersectPointData
{
    public Vector3 Point;

    /// <summary>The waypoint before the crossing; 255 if it isn't known.</summary>
    public byte LocalNodeIndex;
    public int IntersectedPathInstanceId;
}

/// <summary>The junction to which a node belongs. If streaming divides the junction, also the part.</summary>
[BakingOnly]
public struct TrafficNodeCrossroadRef
{
    public Entity RelatedCrossroadEntity;
    public Entity RelatedSubCrossroadEntity;

    public readonly bool SubCrossroad => RelatedSubCrossroadEntity != Entity.Null;
    public readonly Entity CurrentRelatedCrossroad => SubCrossroad ? RelatedSubCrossroadEntity : RelatedCrossroadEntity;
}

/// <summary>The node is needed only for baking, and is destroyed afterwards.</summary>
[BakingOnly]
public struct DestroyNodeEditorTag;
