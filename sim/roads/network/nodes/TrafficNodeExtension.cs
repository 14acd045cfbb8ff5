namespace Streethaul.Sim.Roads;

/// <summary>
/// Positions and directions of an authored node's lanes. Lane 0 is next to the middle of the road, or the leftmost one of a one-way road.
/// Inner lanes lead into the road piece, against the node's forward axis, and external lanes along it.
///
/// "Right" and "left" are meant as a driver sees them who enters the piece. The node looks towards him, so his right side, with the inner
/// lanes, lies on the left of the node.
/// </summary>
public static class TrafficNodeExtension
{
    const float SamePlace = 1e-5f;

    internal static LaneLayout GetLayout(this TrafficNode node) =>
        new(node.LaneCount, node.ExternalLaneCount, node.LaneWidth, node.DividerWidth, node.IsOneWay, node.IsEndOfOneWay);

    /// <summary>Closes the crosswalk and disables its two ends, so pedestrians neither cross the road here nor walk past.</summary>
    public static void RemoveCrosswalk(this TrafficNode node)
    {
        node.HasCrosswalk = false;
        node.TrafficNodeCrosswalk?.Disconnect();
        node.TrafficNodeCrosswalk?.Disable();
    }

    public static Vector3 GetLanePosition(this TrafficNode node, int laneIndex, bool leftLane) =>
        leftLane ? node.GetLeftSidePoint(laneIndex) : node.GetRightSidePoint(laneIndex);

    /// <summary>Position of an inner lane at the node.</summary>
    public static Vector3 GetRightSidePoint(this TrafficNode node, int laneIndex) => node.Beside(node.GetLayout().OwnOffset(laneIndex));

    /// <summary>Position of an external lane at the node.</summary>
    public static Vector3 GetLeftSidePoint(this TrafficNode node, int laneIndex) => node.Beside(node.GetLayout().ExternalOffset(laneIndex));

    /// <summary>Position of a lane; the index counts the lanes of both directions together.</summary>
    public static Vector3 GetOneWaypoint(this TrafficNode node, int laneIndex) => node.GetOneWaypoint(laneIndex, node.IsEndOfOneWay);

    public static Vector3 GetOneWaypoint(this TrafficNode node, int laneIndex, bool flipDirection) =>
        node.Beside(node.GetLayout().AcrossRoad(laneIndex, flipDirection));

    public static Vector3 GetOneWaypoint(Vector3 position, Vector3 right, int laneCount, float laneWidth, int laneIndex, bool isEndOfOneWay)
    {
        var offset = GetOneWaypointOffset(laneCount, laneWidth, laneIndex);
        return position + right * (isEndOfOneWay ? offset : -offset);
    }

    public static float GetOneWaypointOffset(int laneCount, float laneWidth, int laneIndex) =>
        LaneLayout.Centred(laneIndex, laneCount, laneWidth);

    public static Vector3 GetLaneOffset(Vector3 right, float laneWidth, int laneIndex, bool rightLane, float dividerWidth)
    {
        var offset = LaneLayout.BesideCentre(laneIndex, laneWidth, dividerWidth);
        return right * (rightLane ? -offset : offset);
    }

    public static float GetLaneScalarOffset(int laneIndex, int laneCount, float laneWidth, float dividerWidth, bool isOneWay) => isOneWay
        ? GetOneWaypointOffset(laneCount, laneWidth, laneIndex)
        : LaneLayout.BesideCentre(laneIndex, laneWidth, dividerWidth);

    /// <summary>Half the width of a road with the same number of lanes in both directions.</summary>
    public static float CalculatedRouteWidth(int laneCount, float laneWidth, float dividerWidth, bool isOneWay) =>
        new LaneLayout(laneCount, laneCount, laneWidth, dividerWidth, isOneWay, IsEndOfOneWay: false).HalfWidth;

    /// <summary>The rotation that looks along the lanes of one side: +1 for the inner ones, -1 for the external ones.</summary>
    public static Quaternion GetNodeRotation(this TrafficNode node, int side) => Rotations.Look(node.GetLaneDirection(side), Vector3.UnitY);

    /// <summary>The direction of travel on one side. A one-way road has only one.</summary>
    public static Vector3 GetNodeForward(this TrafficNode node, bool rightSide)
    {
        if (node.IsOneWay)
            rightSide = !node.IsEndOfOneWay;
        return node.GetLaneDirection(rightSide ? 1 : -1);
    }

    public static Vector3 GetNodeForward(this TrafficNode node, int side) => node.GetLaneDirection(side);
    public static Vector3 GetLaneDirection(this TrafficNode node, int side) => -node.Transform.Forward * side;

    /// <summary>True if cars that leave one node on the given side arrive at the other one in the direction of its lanes.</summary>
    public static bool IsCorrectDirConnection(this TrafficNode node, TrafficNode dstConnection, bool sourceRight, bool targetRight)
    {
        var offset = dstConnection.Transform.Position - node.Transform.Position;
        if (offset.Length() <= SamePlace)
            return false;
        return Vector3.Dot(node.GetNodeForward(sourceRight), offset) > 0
            && Vector3.Dot(dstConnection.GetNodeForward(!targetRight), offset) > 0;
    }

    static Vector3 Beside(this TrafficNode node, float offset) => node.Transform.Position + node.Transform.Right * offset;
}
