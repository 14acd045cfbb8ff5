using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;

namespace Streethaul.Tests;

/// <summary>Reverses a trailer along a line: steers by the angle between truck and trailer.</summary>
sealed class ReversingDriver(PalloweCarController truck, TrailerHitch trailer, Vector3[] line)
{
    /// <summary>Metres from the kingpin to the trailer's axle.</summary>
    const float ToAxle = 7.75f;

    /// <summary>Metres between the truck's axles.</summary>
    const float Wheelbase = 3.65f;

    /// <summary>Metres from the trailer's axle back to the point of the line for which it steers.</summary>
    const float LookBehind = 6;
    const float Correction = 0.45f, SpeedKmh = 5;

    /// <summary>The largest distance of the trailer's axle from the line, in metres.</summary>
    public float Farthest { get; private set; }

    public void Drive()
    {
        var t = trailer.Transform;
        var axle = t.ToWorld(new(0, 0, -ToAxle)).OnGround();
        var nearest = Enumerable.Range(0, line.Length).MinBy(i => Vector3.DistanceSquared(line[i], axle));
        Farthest = MathF.Max(Farthest, Vector3.Distance(line[nearest], axle));
        var target = Array.Find(line[nearest..], p => Vector3.Distance(p, axle) > LookBehind) - axle;
        var wanted = MathF.Asin(Math.Clamp(2 * ToAxle * Vector3.Dot(target, t.Right) / target.LengthSquared(), -0.7f, 0.7f));
        var angle = MathF.Atan2(Vector3.Dot(truck.Transform.Forward, t.Right), Vector3.Dot(truck.Transform.Forward, t.Forward));
        var wheels = MathF.Atan(Wheelbase * (MathF.Sin(angle) / ToAxle + Correction * (angle - wanted)));
        truck.OnSteer(Math.Clamp(Rotations.Degrees(wheels) / truck.maxSteerAngle, -1, 1));
        truck.OnAccelerate(truck.currentSpeed > -SpeedKmh ? 0.35f : 0);
    }
}
