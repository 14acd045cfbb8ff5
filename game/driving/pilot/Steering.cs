using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Leads a vehicle's rear axle along a line: always in a circle to a point farther on.</summary>
static class Steering
{
    /// <summary>Looks this many seconds ahead, and at least that many metres.</summary>
    const float LookAheadSeconds = 1.2f, ShortestLook = 7;

    /// <summary>Seconds between turning the wheel and going round: the truck is steered from where it will be by then.</summary>
    public const float Lag = 0.35f;

    /// <summary>Points of the line.</summary>
    public static int PointsAhead(float speed) => (int)(Math.Max(ShortestLook, speed * (LookAheadSeconds + Lag)) / DrivingLine.Spacing);

    /// <summary>Of the circle, in 1/m; to the right positive.</summary>
    public static float CurveTo(Vector3 way, Vector3 forward) =>
        2 * Vector3.Dot(way, forward.RightOnGround()) / Math.Max(1, way.OnGround().LengthSquared());
}
