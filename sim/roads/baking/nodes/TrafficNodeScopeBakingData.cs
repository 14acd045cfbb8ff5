namespace Streethaul.Sim.Roads;

/// <summary>
/// What a baked traffic node consists of, for the baking systems. It lies on the node's own entity; cars drive to the entities of its
/// lanes. The four arrays hold what all its paths carry, one path after another, and each path knows its ranges in them.
/// </summary>
[BakingOnly]
public struct TrafficNodeScopeBakingData
{
    public int TrafficNodeInstanceId;
    public Vector3 Position;

    /// <summary>The node's number among all nodes.</summary>
    public int CrossWalkIndex;
    public bool IsOneWay;
    public bool IsEndOfOneWay;

    /// <summary>The inner lanes.</summary>
    public TrafficNodeTempData[] RightLaneEntities;

    /// <summary>The external lanes.</summary>
    public TrafficNodeTempData[] LeftLaneEntities;

    /// <summary>The node with which this one is merged, or none.</summary>
    public Entity MergeScopeEntity;
    public PathTempSettingsData[] PathTempSettingsDatas;
    public RouteNodeData[] WayPoints;
    public TempIntersectPointData[] IntersectPoints;
    public TempSubTrafficNodeData[] SubNodes;

    /// <summary>Its external lanes led only to the partner at the same place, so the partner's lanes stand for them.</summary>
    public bool TempNode;

    public readonly bool HasMerge => MergeScopeEntity != Entity.Null;
    public readonly int LaneCount => Math.Max(RightLaneEntities.Length, LeftLaneEntities.Length);

    public readonly bool IsCreated(bool isLeft) => !isLeft || !TempNode;

    /// <summary>The lanes of a side, or those of the other side where it has none of its own.</summary>
    public readonly TrafficNodeTempData[] GetLaneEntities(bool isLeft) =>
        isLeft && IsCreated(isLeft) ? LeftLaneEntities : RightLaneEntities;

    /// <summary>The lanes on which cars arrive.</summary>
    public readonly TrafficNodeTempData[] GetMainLaneEntities() =>
        IsOneWay && IsEndOfOneWay && !HasMerge ? LeftLaneEntities : RightLaneEntities;

    /// <summary>As <see cref="GetMainLaneEntities"/>, of the partner if that one stands for this node.</summary>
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

/// <summary>A lane of a node, and where its paths begin and end among those of the node.</summary>
public struct TrafficNodeTempData
{
    public Entity Entity;
    public int MinPathSettingsIndex;
    public int MaxPathSettingsIndex;

    /// <summary>An external lane of a merged node.</summary>
    public bool Temp;
}

/// <summary>A path that leaves the node. Its ranges end before the larger index.</summary>
public struct PathTempSettingsData
{
    /// <summary>-1 for the joint between merged nodes.</summary>
    public int InstanceId;

    /// <summary>Of the path that this one joins, or -1.</summary>
    public int ConnectedPathInstanceId;

    /// <summary>Of the node at which it ends, or -1.</summary>
    public int ConnectedNodeInstanceId;
    public int GlobalPathIndex;
    public int MinPathWaypointIndex, MaxPathWaypointIndex;
    public int MinIntersectPointIndex, MaxIntersectPointIndex;
    public int MinSubNodeIndex, MaxSubNodeIndex;
    public int LaneIndex;

    /// <summary>The lane of the last node, -1 for none.</summary>
    public int ConnectedLaneIndex;
    public float PathLength;
    public bool InversedConnection;
    public int Priority;
    public PathOptions Options;
    public PathCurveType PathCurveType;
    public PathRoadType PathRoadType;
    public PathConnectionType PathConnectionType;
    public TrafficGroupType TrafficGroup;
}

/// <summary>A waypoint at which cars may appear. It is a traffic node of its own.</summary>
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

/// <summary>The crossroad to which a node belongs. Where streaming cuts crossroads into parts, also the part.</summary>
[BakingOnly]
public struct TrafficNodeCrossroadRef
{
    public Entity RelatedCrossroadEntity;
    public Entity RelatedSubCrossroadEntity;

    public readonly bool SubCrossroad => RelatedSubCrossroadEntity != Entity.Null;
    public readonly Entity CurrentRelatedCrossroad => SubCrossroad ? RelatedSubCrossroadEntity : RelatedCrossroadEntity;
}

/// <summary>The node was needed for baking alone: it is destroyed at its end.</summary>
[BakingOnly]
public struct DestroyNodeEditorTag;
