namespace Streethaul.Sim.Traffic;

// Calculates the points to which vehicles steer.
public static partial class TrafficTargetUtils
{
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
