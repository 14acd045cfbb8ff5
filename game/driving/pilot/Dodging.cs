using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Moves the truck aside to pass vehicles that stand a little too far in its lane, on the side with more room. Most of them wait for the
/// truck, so both would stand there forever.
/// </summary>
/// <param name="tightest">Largest curvature in 1/m that the steering allows.</param>
sealed class Dodging(Body truck, float tightest, PilotRoadAhead road)
{
    const float CheckSeconds = 0.3f;

    const float DistanceAhead = 25; // metres that are examined

    /// <summary>The truck moves aside only if this gains so many metres of free road.</summary>
    const float MinGain = 3;

    /// <summary>Speed in m/s above which the truck keeps the offset that it has.</summary>
    const float MaxSpeed = 5;

    /// <summary>
    /// Offsets to the right in metres, in the order in which they are tried. With all of them the wheels stay on the asphalt.
    /// </summary>
    static readonly float[] offsets = [0, 0.3f, 0.6f, -0.3f, 0.9f, -0.6f];

    readonly TruckCourse course = new(truck, tightest);
    double lastCheck = double.NegativeInfinity;

    /// <summary>Metres to the right of the line at which the truck should drive.</summary>
    public float SideOffset { get; private set; }

    public void Update(DrivingLine line, int index, Vector3 rearAxle, float speed)
    {
        if (truck.Host.Time.Now - lastCheck < CheckSeconds || speed > MaxSpeed)
            return;
        lastCheck = truck.Host.Time.Now;
        if (SideOffset == 0 && road.Nearest.Metres > DistanceAhead)
            return;
        var bestOffset = 0f;
        var bestRoom = float.NegativeInfinity;
        foreach (var sideOffset in offsets)
        {
            course.Predict(line, index, rearAxle, speed, DistanceAhead, sideOffset);
            var room = MathF.Min(road.RoomOn(course), DistanceAhead);
            if (room < bestRoom + MinGain)
                continue;
            bestOffset = sideOffset;
            bestRoom = room;
            if (room == DistanceAhead)
                break;
        }
        SideOffset = bestOffset;
    }
}
