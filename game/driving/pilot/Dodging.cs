using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Drives past vehicles that stand a little too far in the truck's lane, on the side with
/// more room. Most of them wait for the truck, so both would stand there forever.
/// </summary>
/// <param name="tightest">Largest curvature in 1/m that the steering allows.</param>
sealed class Dodging(Body truck, float tightest, RoadAhead road)
{
    const float LookSeconds = 0.3f;

    /// <summary>Metres ahead that are examined, and metres of free road that a new offset must gain.</summary>
    const float Ahead = 25, Gain = 3;

    /// <summary>Speed in m/s above which the truck stays on its line.</summary>
    const float Slow = 5;

    /// <summary>Offsets to the right in metres, in the order in which they are tried. With all of them the wheels stay on the
    /// asphalt.</summary>
    static readonly float[] choices = [0, 0.3f, 0.6f, -0.3f, 0.9f, -0.6f];

    readonly Course course = new(truck, tightest);
    double looked = double.NegativeInfinity;

    /// <summary>Metres to the right of the line at which the truck should drive.</summary>
    public float Aside { get; private set; }

    public void Look(DrivingLine line, int at, Vector3 rearAxle, float speed)
    {
        if (truck.Host.Time.Now - looked < LookSeconds || speed > Slow)
            return;
        looked = truck.Host.Time.Now;
        if (Aside == 0 && road.Nearest.Metres > Ahead)
            return;
        var best = 0f;
        var most = float.NegativeInfinity;
        foreach (var aside in choices)
        {
            course.Foresee(line, at, rearAxle, speed, Ahead, aside);
            var room = MathF.Min(road.RoomOn(course), Ahead);
            if (room < most + Gain)
                continue;
            best = aside;
            most = room;
            if (room == Ahead)
                break;
        }
        Aside = best;
    }
}
