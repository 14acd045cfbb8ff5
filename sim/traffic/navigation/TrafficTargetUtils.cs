using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

// Calculates the points to which vehicles steer.
public static partial class TrafficTargetUtils
{
    /// <summary>Index of the waypoint after the current one. At the end of the path, it is the last one.</summary>
    internal static int NextWaypoint(in TrafficPathComponent path, ReadOnlySpan<RouteNodeData> nodes) =>
        Math.Min(path.LocalPathNodeIndex + 1, nodes.Length - 1);

    /// <summary>Sends the vehicle to the next waypoint of its path.</summary>
    /// <param name="keepsLateralOffset">Whether the vehicle keeps to its side of the lane.</param>
    internal static void TakeNextWaypoint(
        ref TrafficPathComponent path,
        ReadOnlySpan<RouteNodeData> nodes,
        bool keepsLateralOffset = false)
    {
        var next = NextWaypoint(path, nodes);
        path.LocalPathNodeIndex = next;
        if (path.DestinationWayPoint != Vector3.Zero)
            path.PreviousDestination = path.DestinationWayPoint;
        if (keepsLateralOffset)
            SetTarget(ref path, nodes[Math.Max(next - 1, 0)].Position, nodes[next].Position);
        else
            path.DestinationWayPoint = nodes[next].Position;
    }

    /// <summary>Sends the vehicle to a waypoint, or to a point beside it if the vehicle keeps to one side of its lane.</summary>
    public static void SetTarget(ref TrafficPathComponent path, Vector3 sourceNodePos, Vector3 newTargetWaypoint) =>
        path.DestinationWayPoint = path.LateralOffset > 0
            ? GetLateralPoint(sourceNodePos, newTargetWaypoint, path.LateralOffset)
            : newTargetWaypoint;

    /// <summary>Returns the target moved to the left, as seen from the source.</summary>
    public static Vector3 GetLateralPoint(Vector3 srcPos, Vector3 dstPos, float lateralOffset) =>
        GetLateralPointWithDirection(dstPos, Vector3.Normalize(dstPos - srcPos), lateralOffset);

    /// <summary>Without a direction, the point stays where it is.</summary>
    public static Vector3 GetLateralPointWithDirection(Vector3 dstPos, Vector3 dir, float lateralOffset) =>
        float.IsNaN(dir.X) ? dstPos : dstPos + new Vector3(-dir.Z, 0, dir.X) * lateralOffset;
}
