/*
 * Gives a node its place, lanes, crosswalk and light group from the creator's settings.
 * SetTrafficNodeSettings runs the steps in order: position if asked for, then lanes, then the
 * crosswalk, and Resize last, when the lane values are set. The slot decides position, angle and
 * lane count. CreateTrafficNode adds a node to the creator's lists before it calls this, because
 * the lane width depends on the list of side road nodes.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Places the nodes of a piece, and sets their lanes and crosswalks.</summary>
public static class SegmentNodePlacing
{
    public static void SetTrafficNodeSettings(
        this RoadSegmentCreator creator,
        int index,
        TrafficNode trafficNode,
        bool changePositionAndRotation)
    {
        if (changePositionAndRotation)
            creator.SetNodePositionAndRotation(trafficNode, index);
        // Only a custom segment with its own node settings keeps its lanes, and only when the node
        // stays in place. A call that also places the node sets the lanes anew.
        var keepsLanes = creator.roadSegmentType == RoadSegmentType.CustomSegment
            && creator.customTrafficNodeSettings
            && !changePositionAndRotation;
        if (!keepsLanes)
            SetLanes(creator, index, trafficNode);
        creator.LayCrosswalk(trafficNode);
        trafficNode.Resize();
    }

    static void SetLanes(RoadSegmentCreator creator, int index, TrafficNode trafficNode)
    {
        trafficNode.LaneCount = creator.GetLaneCount(index);
        var hasSubLaneWidth = creator.customSubLaneWidth && creator.IsSubLaneTrafficNode(trafficNode);
        trafficNode.LaneWidth = hasSubLaneWidth ? creator.subLaneWidth : creator.customLaneWidth;
        // This sets IsOneWay, which the divider width below reads, so it must come first. A
        // one-way node gets a divider of 0.
        creator.TryToInitializeOneWaySettings(index, trafficNode);
        trafficNode.DividerWidth = creator.IsCustom(includeStraight: true) && !trafficNode.IsOneWay ? creator.dividerWidth : 0;
        trafficNode.ClearEmptyLanes();
    }

    /// <summary>The creator must not be rotated: see <see cref="SegmentGeneration.Create(RoadSegmentCreator)"/>.</summary>
    static void SetNodePositionAndRotation(this RoadSegmentCreator creator, TrafficNode node, int index)
    {
        var distance = creator.IsSubLane(index) ? creator.subTrafficNodeDistanceFromCenter : creator.crossroadWidth;
        // With a distance of 12 and a first offset of 2, slot 0 lies at X 2 and Z -12. Slots above
        // 3 have no fixed place.
        Vector3? position = index switch
        {
            0 => new Vector3(creator.trafficNodeOffset1, creator.IsStraightRoad ? creator.trafficNodeHeight1 : 0, -distance),
            1 => new Vector3(creator.trafficNodeOffset2 - distance, 0, 0),
            2 => new Vector3(creator.trafficNodeOffset2, creator.IsStraightRoad ? creator.trafficNodeHeight2 : 0, distance),
            3 => new Vector3(distance, 0, 0),
            _ => null,
        };
        // For slot 1 and a distance of 12, a second offset of 0 puts the node at X -12 with yaw
        // 270; an offset of 15 puts it at X 3 with yaw 90.
        float? yaw = index switch
        {
            0 => 180 + (creator.IsTurnRoad ? creator.additionalLocalAngle1 : 0),
            // It looks outwards, also if it was shifted past the centre.
            1 => (creator.trafficNodeOffset2 > distance ? 90 : 270) + (creator.IsTurnRoad ? creator.additionalLocalAngle2 : 0),
            2 => 0,
            3 => 90,
            _ => null,
        };
        // A node without a fixed place goes to its parent's origin and keeps the rotation it has.
        if (position is null)
            node.Transform.LocalPosition = Vector3.Zero;
        else
            node.Transform.Position = creator.Transform.ToWorld(position.Value);
        if (yaw is not null)
            node.Transform.LocalRotation = Rotations.Yaw(yaw.Value);
    }

    /// <summary>Moves a node of a custom piece, and everything that depends on its position.</summary>
    public static void SetNodePosition(this RoadSegmentCreator creator, TrafficNode trafficNode, Vector3 position)
    {
        trafficNode.Transform.Position = position;
        creator.UpdateSegmentNodes(trafficNode);
    }

    /// <summary>Roads that cross each other have different light groups. If the side is -1, the node gets its usual group.</summary>
    internal static void SetLightSettings(this RoadSegmentCreator creator, int side, TrafficNode trafficNode)
    {
        // Side 0 gives group 0, and sides 1, 2 and 3 all give group 1. Without a crossroad or a
        // handler for the group, the node joins none.
        var group = side == -1 ? trafficNode.GetUsualLightIndex() : Math.Min(side, 1);
        creator.trafficLightCrossroad?.GetTrafficLightHandler(group)?.AddNode(trafficNode);
    }
}
