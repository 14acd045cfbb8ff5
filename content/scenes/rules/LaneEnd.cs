using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>A road with two lanes to the east. The lane at the kerb ends, and its cars merge into the other.</summary>
static class LaneEnd
{
    const float HalfLength = 45;

    /// <summary>
    /// Metres from the start of the road. Cars start to merge at the first point, and are on the other lane at the second.
    /// </summary>
    const float MergeStart = 45, MergeEnd = 65;

    public static void Add(Town town, float x, float z)
    {
        var start = town.Piece(RoadSegmentType.StraightRoad, x, z, yaw: 90, c =>
        {
            c.laneCount = 2;
            c.crossroadWidth = HalfLength;
        }).West;
        var goesOn = start.Lanes[0].paths[0];
        var ends = start.Lanes[1].paths[0];
        ends.PathConnectionType = PathConnectionType.PathPoint;
        ends.ConnectedPath = goesOn;
        ends.ConnectedTrafficNode = null;
        ends.FindConnectedLaneForPathPoint();
        ends.Nodes[^1].Position = ends.StartPosition + Vector3.UnitX * MergeStart;
        ends.AddNode(goesOn.StartPosition + Vector3.UnitX * MergeEnd);
        ends.CreatePath(createNewWaypoints: true);
        ends.ResetSpeedLimit();
    }
}
