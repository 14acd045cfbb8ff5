using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Steers a vehicle's rear axle along a line: it always drives in a circle to a point farther ahead (pure pursuit).</summary>
static class LineSteering
{
    /// <summary>The truck steers for the point that it reaches in this time.</summary>
    const float LookAheadSeconds = 1.2f;
    const float MinLookAhead = 7; // metres; the point is at least this far away

    /// <summary>Seconds until the truck responds to the steering wheel. It is steered from where it will be by then.</summary>
    public const float Lag = 0.35f;

    /// <summary>Number of the line's points between the truck and the point for which it steers.</summary>
    public static int PointsAhead(float speed) => (int)(Math.Max(MinLookAhead, speed * (LookAheadSeconds + Lag)) / DrivingLine.Spacing);

    /// <summary>Curvature in 1/m of the circle that leads to a point at this offset; positive to the right.</summary>
    public static float CurveTo(Vector3 offset, Vector3 forward) =>
        2 * Vector3.Dot(offset, forward.RightOnGround()) / Math.Max(1, offset.OnGround().LengthSquared());
}
