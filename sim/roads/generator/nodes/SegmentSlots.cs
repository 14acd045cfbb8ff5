namespace Streethaul.Sim.Roads;

/// <summary>
/// Each node of a piece has a slot: 0 lies at -z of the piece's centre, 1 at -x, 2 at +z and 3 at +x. The slot decides which lanes a
/// node gets, and whether its road is one-way. Each node that is added later gets the lowest free slot.
/// </summary>
public static class SegmentSlots
{
    internal static int[] GetSlots(this RoadSegmentCreator creator)
    {
        if (creator.IsCrossRoad)
            return creator.GetDirectionCount() == RoadSegmentCreator.MinCrossRoadDirectionCount ? [0, 1, 2] : [0, 1, 2, 3];
        return creator.IsTurnRoad ? [0, 1] : [0, 2];
    }

    public static int GetDirectionCount(this RoadSegmentCreator creator)
    {
        if (!creator.IsCrossRoad)
            return 2;
        return creator.directionCount < RoadSegmentCreator.MaxCrossRoadDirectionCount
            ? RoadSegmentCreator.MinCrossRoadDirectionCount
            : RoadSegmentCreator.MaxCrossRoadDirectionCount;
    }

    /// <summary>True if the node belongs to a side road.</summary>
    public static bool IsSubLane(this RoadSegmentCreator creator, int index) => creator.roadSegmentType switch
    {
        RoadSegmentType.MergeCrossRoad => index % 2 == 1,
        RoadSegmentType.MergeCrossRoadToOneWayRoad => IsOneWayArm(creator, index),
        RoadSegmentType.MergeStraightRoad => index == 0,
        RoadSegmentType.CustomSegment =>
            creator.TryToGetNode(index) is { } node && node.LaneCount < creator.createdTrafficNodes.Max(other => other.LaneCount),
        _ => false,
    };

    public static bool IsSubLaneTrafficNode(this RoadSegmentCreator creator, TrafficNode node) =>
        creator.createdSubLaneTrafficNodes.Contains(node);

    public static int GetLaneCount(this RoadSegmentCreator creator, int index) =>
        creator.IsSubLane(index) ? creator.subLaneCount : creator.laneCount;

    public static bool IsOneWayRoad(this RoadSegmentCreator creator, int index) => creator.roadSegmentType switch
    {
        RoadSegmentType.OneWayStraight or RoadSegmentType.OneWayTurn => true,
        RoadSegmentType.CustomStraightRoad => creator.oneWay,
        RoadSegmentType.MergeCrossRoadToOneWayRoad => IsOneWayArm(creator, index),
        _ => false,
    };

    static bool IsOneWayArm(RoadSegmentCreator creator, int index) => index % 2 == (creator.flipSubLaneNode ? 0 : 1);

    /// <summary>The number of one-way arms of a junction.</summary>
    public static int GetSubwayCount(this RoadSegmentCreator creator)
    {
        if (creator.roadSegmentType != RoadSegmentType.MergeCrossRoadToOneWayRoad)
            return 0;
        return creator.directionCount == RoadSegmentCreator.MaxCrossRoadDirectionCount || creator.flipSubLaneNode ? 2 : 1;
    }

    internal static void TryToInitializeOneWaySettings(this RoadSegmentCreator creator, int index, TrafficNode node)
    {
        node.IsOneWay = creator.IsOneWayRoad(index);
        if (!node.IsOneWay)
            return;
        node.IsEndOfOneWay = creator.IsCrossRoad ? creator.GetEnterFlagOfOneWay(index / 2) : creator.shouldRevertDirection == (index == 0);
    }

    /// <summary>True if cars leave the junction through its first (0) or second (1) one-way arm.</summary>
    public static bool GetEnterFlagOfOneWay(this RoadSegmentCreator creator, int index)
    {
        CheckForSizeCollection(creator.isEnterOfOneWay, index);
        return creator.isEnterOfOneWay[index];
    }

    public static void SetEnterFlagOfOneWay(this RoadSegmentCreator creator, int index, bool value)
    {
        CheckForSizeCollection(creator.isEnterOfOneWay, index);
        creator.isEnterOfOneWay[index] = value;
    }

    /// <summary>Extends the list up to a slot. New values are the same as the first one.</summary>
    internal static void CheckForSizeCollection(List<bool> collection, int index)
    {
        while (collection.Count <= index)
            collection.Add(collection.Count == 0 || collection[0]);
    }

    // ---- turns ----

    public static CustomTurnData GetTurnData(this RoadSegmentCreator creator, int index)
    {
        var turns = creator.Paths.customTurnDatas;
        if (!creator.IsCrossRoad || index < 0 || index >= turns.Count)
            return new CustomTurnData();
        return turns[creator.Paths.customNodeTurnSettings ? index : 0];
    }

    public static bool GetUTurnData(this RoadSegmentCreator creator, int index)
    {
        var turns = creator.Paths.customUTurnDatas;
        return creator.IsCrossRoad && index >= 0 && index < turns.Length && turns[creator.Paths.customNodeUTurnSettings ? index : 0];
    }

    public static void SetUTurnData(this RoadSegmentCreator creator, int index, bool isEnabled)
    {
        if (creator.IsCrossRoad && index >= 0 && index < creator.Paths.customUTurnDatas.Length)
            creator.Paths.customUTurnDatas[index] = isEnabled;
    }

    public static bool UTurnIsAvailable(this RoadSegmentCreator creator, int index) => creator.TryToGetNode(index) is { IsOneWay: false };

    public static bool AnyUTurn(this RoadSegmentCreator creator) =>
        Enumerable.Range(0, creator.TrafficNodeCount).Any(creator.GetUTurnData);
}
