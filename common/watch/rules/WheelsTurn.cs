using System.Numerics;

namespace Streethaul.Common;

/// <summary>The wheels of a car turn as it drives.</summary>
sealed class WheelsTurn : SightRule
{
    const float Rolling = 1; // metres a second

    /// <summary>Seconds for which a driver who brakes hard may lock the wheels. Buses do so on the last metres to each stop.</summary>
    const float Locked = 1;

    /// <summary>
    /// Metres by which two steps differ. If they are equal, the wheels may have turned exactly once in each of them.
    /// </summary>
    const float Different = 0.02f;

    /// <summary>Cosine of half the angle by which a wheel turns at least.</summary>
    const float Still = 0.99999f;

    /// <param name="Step">Metres in the last moment if the wheel stood still in it, otherwise 0.</param>
    readonly record struct Track(Vector3 Place, Quaternion Wheel, float Step);

    readonly RuleMemory<Track> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var car in sight.All)
        {
            if (!car.IsCar || sight.WheelOf(car) is not { } wheel)
                continue;
            var step = 0f;
            if (tracks.Knows(car.Who, out var last) && MathF.Abs(Quaternion.Dot(last.Wheel, wheel)) > Still)
                step = MathF.Abs(Vector3.Dot(car.Place - last.Place, car.Forward));
            if (MathF.Min(step, last.Step) > Rolling * SecondsBetween && MathF.Abs(step - last.Step) > Different)
                faults.AddIfLasts(
                    Locked,
                    "a car drives on wheels that don't turn",
                    car.Who,
                    () => $"with {step / SecondsBetween:0.0} m/s");
            tracks.Keep(car.Who, new(car.Place, wheel, step));
        }
        tracks.EndMoment();
    }
}
