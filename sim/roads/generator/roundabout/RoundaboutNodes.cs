/*
 * Turns the stored positions of entrances and ring nodes into placed and configured traffic nodes.
 * BuildNodesAndPaths has CorrectRing settle the ring positions first, because PlaceRingNode copies
 * them. CreatePaths then reads the finished nodes' transforms and lane counts, and crosswalks and
 * their lights come last.
 */
namespace Streethaul.Sim.Roads;

public static class RoundaboutNodes
{
    internal static void BuildNodesAndPaths(this Roundabout roundabout)
    {
        var creator = roundabout.Creator;
        creator.ClearAutoPaths();
        creator.Crosswalks.customCrossWalk = true;
        creator.trafficLightCrossroad?.Initialize(creator.createdTrafficNodes);
        roundabout.CorrectRing();
        for (var i = 0; i < roundabout.EntranceNodeCount; i++)
            PlaceEntrance(roundabout, i);
        for (var i = 0; i < roundabout.InnerNodeCount; i++)
            PlaceRingNode(roundabout, i);
        // Must follow the placing of the ring nodes, because it removes the first of two that
        // share a place.
        roundabout.CreatePaths();
        creator.UpdateCrosswalk(includeConnection: true);
        SetCrosswalkLights(roundabout);
    }

    static void PlaceEntrance(Roundabout roundabout, int index)
    {
        var creator = roundabout.Creator;
        var entrance = roundabout.EntranceNodes[index];
        var node = roundabout.GetEntranceNode(index)!;
        node.Transform.Position = roundabout.GetWorldCircularPosition(
            roundabout.OuterRadius + entrance.AdditiveOffset,
            entrance.CircularPosition);
        node.Transform.Rotation =
            Rotations.Look(node.Transform.Position - roundabout.Transform.Position) * Rotations.Yaw(entrance.AdditiveRotation);
        node.IsOneWay = entrance.RoadType != Roundabout.RoadType.Default;
        // The roundabout's own one-way stretch ends where cars leave it, so this is the reverse of
        // CopyRoad, where a road's end becomes OnewayIn.
        node.IsEndOfOneWay = entrance.RoadType == Roundabout.RoadType.OnewayOut;
        // Zero means no own value: the node then keeps its width, whereas lane count and divider
        // width come from the creator.
        if (entrance.CustomLaneWidth > 0)
            node.LaneWidth = entrance.CustomLaneWidth;
        node.LaneCount = entrance.CustomLaneCount >= 1 ? entrance.CustomLaneCount : creator.laneCount;
        node.DividerWidth = entrance.DividerWidth != 0 ? entrance.DividerWidth : creator.dividerWidth;
        if (creator.trafficLightCrossroad is { } crossroad && crossroad.GetTrafficLightHandler(index % 2) is not null)
            crossroad.AddLight(node, index % 2);
        node.Resize();
    }

    static void PlaceRingNode(Roundabout roundabout, int index)
    {
        var node = roundabout.GetRingNode(index)!;
        var position = roundabout.InnerNodes[index].CircularPosition;
        // Faces against the tangent, because paths leave a node opposite to its Forward.
        node.Transform.Place(
            roundabout.GetWorldCircularPosition(roundabout.InnerRadius, position),
            Rotations.Look(-roundabout.GetTangent(position)));
        node.IsOneWay = true;
        node.IsEndOfOneWay = false;
        node.LockPathAutoCreation = true;
        node.LaneCount = roundabout.InnerLaneCount;
        node.LaneWidth = roundabout.InnerLaneWidth;
        roundabout.Creator.trafficLightCrossroad?.RemoveLight(node);
        roundabout.Creator.SetPedestrianEnabledState(node.TempCreatorLocalIndex, false);
        node.Resize();
    }

    static void SetCrosswalkLights(Roundabout roundabout)
    {
        // Walkers get the other handler than the cars: entrance 0 uses 0 for cars and 1 here.
        for (var i = 0; i < roundabout.EntranceNodeCount; i++)
            roundabout.GetEntranceNode(i)?.TrafficNodeCrosswalk?.SetLight(
                roundabout.Creator.trafficLightCrossroad?.GetTrafficLightHandler(1 - i % 2));
    }
}
