namespace Streethaul.Content;

/// <summary>
/// The gears, for the engine's sound only: they tell how fast the engine turns. They don't affect the torque on the wheels.
/// </summary>
public sealed class Gearbox
{
    public const float IdleRpm = 600, TopRpm = 1750;

    // These two lie so far apart that the gearbox doesn't shift back at once.
    const float ShiftDownRpm = 880;
    const float ShiftUpRpmAtLowThrottle = 1420;

    /// <summary>Engine speed that full throttle adds to the idling speed while the clutch slips.</summary>
    const float ClutchSlipRpm = 380;
    const float ShiftSeconds = 0.35f;
    const int ReverseRatio = 1;

    /// <summary>Road speed of each gear at <see cref="TopRpm"/>, in km/h.</summary>
    static readonly float[] topSpeeds = [20, 30, 44, 63, 90, 130];

    float shiftLeft;

    public int Gear { get; private set; }

    /// <summary>Whether the gearbox is shifting up, during which the engine has no load. It shifts down at once.</summary>
    public bool IsShifting => shiftLeft > 0;

    /// <summary>Shifts if necessary, and returns the engine speed that suits the gear, in turns a minute.</summary>
    public float Advance(float seconds, AutomaticGears lever, float speedKmh, float pedal)
    {
        shiftLeft -= seconds;
        if (lever == AutomaticGears.Neutral)
            return float.Lerp(IdleRpm, TopRpm, pedal);
        if (lever == AutomaticGears.Drive)
            Shift(speedKmh, pedal);
        return MathF.Max(IdleRpm + ClutchSlipRpm * pedal, Rpm(lever == AutomaticGears.Drive ? Gear : ReverseRatio, speedKmh));
    }

    void Shift(float speedKmh, float pedal)
    {
        // A truck that coasts keeps its gear. Otherwise it would shift each time a driver taps the throttle key.
        var upRpm = pedal > 0 ? float.Lerp(ShiftUpRpmAtLowThrottle, TopRpm, pedal) : TopRpm;
        if (Gear < topSpeeds.Length - 1 && Rpm(Gear, speedKmh) > upRpm)
        {
            Gear++;
            shiftLeft = ShiftSeconds;
        }
        while (Gear > 0 && Rpm(Gear, speedKmh) < ShiftDownRpm)
            Gear--;
    }

    static float Rpm(int gear, float speedKmh) => TopRpm * MathF.Abs(speedKmh) / topSpeeds[gear];
}
