using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>A road with two lanes to the east, of which the one at the kerb ends: whoever drives there joins the other.</summary>
static class LaneEnd
{
    const float HalfLength = 45;

    /// <summary>Metres from the start of the road. Cars turn off at the first point, and are on the other lane at the second.</summary>
    const float Turn = 45, Joined = 65;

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
        ends.Nodes[^1].Position = ends.StartPosition + Vector3.UnitX * Turn;
        ends.AddNode(goesOn.StartPosition + Vector3.UnitX * Joined);
        ends.CreatePath(createNewWaypoints: true);
        ends.ResetSpeedLimit();
    }
}
