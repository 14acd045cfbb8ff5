using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>A road with two lanes to the east. The lane at the kerb ends, and its cars merge into the other.</summary>
static class LaneEnd
{
    const float HalfLength = 45;

    /// <summary>Metres from the start of the road at which cars start to merge.</summary>
    const float MergeStart = 45;

    /// <summary>Metres from the start of the road at which all cars are on the other lane.</summary>
    const float MergeEnd = 65;

    public static void Add(Town town, float x, float z)
    {
        var start = town.Piece(RoadSegmentType.StraightRoad, x, z, yaw: 90, c =>
        {
            c.laneCount = 2;
            c.crossroadWidth = HalfLength;
        }).West;
        var remainingLane = start.Lanes[0].paths[0];
        var endingLane = start.Lanes[1].paths[0];
        endingLane.PathConnectionType = PathConnectionType.PathPoint;
        endingLane.ConnectedPath = remainingLane;
        endingLane.ConnectedTrafficNode = null;
        endingLane.FindConnectedLaneForPathPoint();
        endingLane.Nodes[^1].Position = endingLane.StartPosition + Vector3.UnitX * MergeStart;
        endingLane.AddNode(remainingLane.StartPosition + Vector3.UnitX * MergeEnd);
        endingLane.CreatePath(createNewWaypoints: true);
        endingLane.ResetSpeedLimit();
    }
}
