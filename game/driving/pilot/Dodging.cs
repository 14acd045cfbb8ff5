using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Passes whoever stands a little too far in the driver's way on the side where
/// there is room. Most of them wait for him, and would do so for ever.
/// </summary>
/// <param name="tightest">Most curvature that the front wheels allow, in 1/m.</param>
sealed class Dodging(Body truck, float tightest, RoadAhead road)
{
    const float LookSeconds = 0.3f;

    /// <summary>Metres of the way that are looked at, and that must be gained.</summary>
    const float Ahead = 25, Gain = 3;

    /// <summary>M/s. Who is faster keeps to his line.</summary>
    const float Slow = 5;

    /// <summary>Metres to the right, the least first. At the kerb the truck's wheels still have asphalt below them.</summary>
    static readonly float[] choices = [0, 0.3f, 0.6f, -0.3f, 0.9f, -0.6f];

    readonly Course course = new(truck, tightest);
    double looked = double.NegativeInfinity;

    /// <summary>Metres to the right of the line.</summary>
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
