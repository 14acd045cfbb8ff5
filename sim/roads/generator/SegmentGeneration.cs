namespace Streethaul.Sim.Roads;

/// <summary>Creates a road piece, creates it again after its settings have changed, and clears it.</summary>
public static class SegmentGeneration
{
    public static void Create(this RoadSegmentCreator creator, RoadSegmentType segmentType)
    {
        creator.roadSegmentType = segmentType;
        creator.Create();
    }

    /// <summary>The piece is created without rotation, and rotated as a whole afterwards.</summary>
    public static void Create(this RoadSegmentCreator creator)
    {
        var rotation = creator.Transform.Rotation;
        creator.Transform.Rotation = Quaternion.Identity;
        try
        {
            CreateUnrotated(creator);
        }
        finally
        {
            creator.Transform.Rotation = rotation;
        }
    }

    static void CreateUnrotated(RoadSegmentCreator creator)
    {
        creator.trafficLightCrossroad ??= creator.Get<TrafficLightCrossroad>();
        if (creator.customCreator is not null && creator.roadSegmentType != RoadSegmentType.Roundabout)
            EndRoundabout(creator);
        if (creator.IsCustomStraight)
            CreateCustomStraight(creator);
        else if (creator.roadSegmentType == RoadSegmentType.Roundabout)
            (creator.customCreator ??= creator.Object.GetOrAdd<Roundabout>()).Create();
        else
            CreateFromSlots(creator);
    }

    /// <summary>The ring has no pedestrian nodes, but the new piece may need some in its slots.</summary>
    static void EndRoundabout(RoadSegmentCreator creator)
    {
        creator.customCreator = null;
        creator.SetAllPedestrianEnabledState(true);
    }

    static void CreateFromSlots(RoadSegmentCreator creator)
    {
        creator.Clear();
        creator.createTrafficNodeCount = creator.GetDirectionCount();
        foreach (var slot in creator.GetSlots())
            creator.CreateTrafficNode(slot);
        creator.CreateAutoPaths(templateGeneration: true);
        creator.InitializeCrossroad();
        creator.UpdateCrosswalk(includeConnection: true);
        creator.TryToAddLights();
    }

    static void CreateCustomStraight(RoadSegmentCreator creator)
    {
        if (!creator.customRoadSegmentCreated || creator.TrafficNodeCount == 0)
        {
            creator.Clear();
            creator.customRoadSegmentCreated = true;
            foreach (var slot in creator.GetSlots())
                creator.CreateTrafficNode(slot);
            creator.InitializeCrossroad();
            creator.GenerateCustomTempPath();
        }
        creator.Recalculate();
    }

    internal static void InitializeCrossroad(this RoadSegmentCreator creator)
    {
        if (creator.trafficLightCrossroad is not { } crossroad)
            return;
        crossroad.HasLights = !creator.IsTurnRoad && !creator.IsStraightRoad;
        crossroad.Initialize(creator.createdTrafficNodes);
    }

    /// <summary>Applies changed settings. The nodes of custom pieces stay where they are; all other pieces are created again.</summary>
    public static void Recalculate(this RoadSegmentCreator creator)
    {
        if (creator.roadSegmentType == RoadSegmentType.CustomSegment)
            creator.IterateAllNodes(node =>
                creator.SetTrafficNodeSettings(node.TempCreatorLocalIndex, node, changePositionAndRotation: false));
        else if (creator.IsCustomStraight && creator.TrafficNodeCount > 0 && creator.HasTempPath(0))
            creator.RecalculateCustomStraight();
        else
        {
            creator.customRoadSegmentCreated = false;
            creator.Create();
        }
    }

    /// <summary>Replaces all paths between the nodes of a custom segment, and its crosswalks and lights.</summary>
    public static void CreateAutoCrossroad(this RoadSegmentCreator creator)
    {
        creator.ClearAutoPaths();
        creator.CreateAutoPaths(templateGeneration: false);
        creator.UpdateCrosswalk(includeConnection: true);
        creator.ClearLights();
        creator.TryToAddLights();
    }

    /// <summary>Lets the nodes of the piece be moved, added and removed one by one from now on.</summary>
    public static void ConvertToCustom(this RoadSegmentCreator creator)
    {
        creator.roadSegmentType = RoadSegmentType.CustomSegment;
        creator.customTrafficNodeSettings = true;
    }

    public static void Rotate(this RoadSegmentCreator creator, float angle) => creator.Transform.Rotation *= Rotations.Yaw(angle);

    public static void Clear(this RoadSegmentCreator creator)
    {
        creator.Parking.lineDatas.Clear();
        creator.TrafficNodeParent.ClearChilds();
        creator.CornerNodes.ClearChilds();
        creator.ClearLights();
        creator.cornerPedestrianNodes.Clear();
        creator.createdTrafficNodes.Clear();
        creator.createdSubLaneTrafficNodes.Clear();
        creator.trafficLightCrossroad?.ClearNodes();
        creator.trafficLightCrossroad?.ClearHandlers();
        creator.DestroyTempPath(-1);
        creator.customRoadSegmentCreated = false;
    }
}
