namespace Streethaul.Content;

/// <summary>The gears as the ear knows them. The wheels get their torque without any: this only says how fast the engine turns.</summary>
public sealed class Gearbox
{
    public const float IdleRpm = 600, TopRpm = 1750;

    /// <summary>Far enough apart that a gear just chosen is not left again at once.</summary>
    const float DownRpm = 880, EarlyUpRpm = 1420;

    /// <summary>What the pedal adds to the idle while the clutch still slips.</summary>
    const float SlipRpm = 380;
    const float ShiftSeconds = 0.35f;
    const int ReverseRatio = 1;

    /// <summary>Km/h of each gear at <see cref="TopRpm"/>.</summary>
    static readonly float[] topSpeeds = [20, 30, 44, 63, 90, 130];

    float shiftLeft;

    public int Gear { get; private set; }

    /// <summary>The engine has no load for this moment.</summary>
    public bool IsShifting => shiftLeft > 0;

    /// <summary>Shifts if it is time to, and gives the turns a minute that the engine is drawn to.</summary>
    public float Advance(float seconds, AutomaticGears lever, float speedKmh, float pedal)
    {
        shiftLeft -= seconds;
        if (lever == AutomaticGears.Neutral)
            return float.Lerp(IdleRpm, TopRpm, pedal);
        if (lever == AutomaticGears.Drive)
            Shift(speedKmh, pedal);
        return MathF.Max(IdleRpm + SlipRpm * pedal, Rpm(lever == AutomaticGears.Drive ? Gear : ReverseRatio, speedKmh));
    }

    void Shift(float speedKmh, float pedal)
    {
        // A truck that only rolls keeps its gear, or a driver who taps a key would shift with every tap.
        var upRpm = pedal > 0 ? float.Lerp(EarlyUpRpm, TopRpm, pedal) : TopRpm;
        if (Gear < topSpeeds.Length - 1 && Rpm(Gear, speedKmh) > upRpm)
        {
            Gear++;
            shiftLeft = ShiftSeconds;
        }
        while (Gear > 0 && Rpm(Gear, speedKmh) < DownRpm)
            Gear--;
    }

    static float Rpm(int gear, float speedKmh) => TopRpm * MathF.Abs(speedKmh) / topSpeeds[gear];
}
