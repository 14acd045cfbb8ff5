using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Leads a vehicle that has got beside its lane back onto it, for example after it has backed up for others. The next waypoint may be far
/// away: if the vehicle steered straight for it, it would drive in the oncoming lane up to there. <see cref="Course.FollowFromBeside"/>
/// chooses that waypoint.
/// </summary>
static class ReturnToLane
{
    /// <summary>Metres from the middle of its lane at which a vehicle is still on it.</summary>
    const float OnLane = 1.2f;

    /// <summary>A slow vehicle steers for the point of its lane this many metres ahead.</summary>
    const float Lead = 7;

    /// <summary>Metres by which that point lies farther ahead for each metre per second.</summary>
    const float LeadOfSpeed = 0.5f;

    /// <summary>Cosine of the angle to that point below which the vehicle would have to turn round.</summary>
    const float Ahead = 0.4f;

    /// <summary>
    /// Gives a vehicle beside its lane a nearer waypoint there, and its old one when it is back. If it drives to a point off its lane, for
    /// example round something, it keeps that.
    /// </summary>
    internal static void Steer(ref TrafficPathComponent path, ReadOnlySpan<RouteNodeData> nodes, in LocalTransform transform, float speed)
    {
        var next = path.LocalPathNodeIndex;
        if (next < 1 || next >= nodes.Length || path.PathDirection == PathForwardType.Backward)
            return;
        Vector3 start = nodes[next - 1].Position, end = nodes[next].Position;
        if (!IsOnLane(start, end, path.DestinationWayPoint))
            return;
        if (Find(start, end, transform.Position, transform.Forward, speed) is { } point)
            path.DestinationWayPoint = point;
        else if (IsLed(start, end, path.DestinationWayPoint))
            TrafficTargetUtils.SetTarget(ref path, start, end);
    }

    /// <summary>Returns the point for which the vehicle has to steer, or null if it can steer for its next waypoint.</summary>
    /// <param name="start">The waypoint before the next one.</param>
    /// <param name="end">The next waypoint.</param>
    internal static Vector3? Find(Vector3 start, Vector3 end, Vector3 position, Vector3 forward, float speed)
    {
        if (IsOnLane(start, end, position))
            return null;
        var along = (end - start).Normalized();
        var toEnd = Vector3.Dot(end - position, along);
        var lead = Lead + LeadOfSpeed * speed;
        if (toEnd <= lead || toEnd > Vector3.Distance(start, end) + lead)
            return null;
        var point = end - (toEnd - lead) * along;
        return Vector3.Dot((point - position).Normalized(), forward) > Ahead ? point : null;
    }

    /// <summary>Whether the vehicle steers for a point from <see cref="Find"/>, and the next waypoint lies beyond it.</summary>
    internal static bool IsLed(Vector3 start, Vector3 end, Vector3 waypoint) =>
        // PERF: most vehicles steer for the next waypoint itself, so this comes first.
        Vector3.DistanceSquared(end, waypoint) > 1
        && IsOnLane(start, end, waypoint)
        && Vector3.Dot(end - waypoint, (end - start).Normalized()) > 1;

    /// <summary>Whether a point lies on the lane, and not on another one to which a vehicle changes.</summary>
    internal static bool IsOnLane(Vector3 start, Vector3 end, Vector3 point)
    {
        var lane = (end - start).Flat();
        var offset = point - start;
        // PERF: squares need no root, and every vehicle asks in each frame.
        var aside = offset.X * lane.Z - offset.Z * lane.X;
        return aside * aside <= OnLane * OnLane * lane.LengthSquared();
    }
}
