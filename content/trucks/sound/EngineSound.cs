namespace Streethaul.Content;

/// <summary>
/// The sound of the engine: three loops, blended by engine speed and load. A single loop played faster and slower would
/// sound like a siren, because the resonance of the engine block would change its pitch too.
/// </summary>
public sealed class EngineSound : SceneComponent
{
    const float IdleVolume = 0.36f, CoastingVolume = 0.42f, PullingVolume = 0.8f;

    /// <summary>Below this speed, the engine is silent.</summary>
    const float StalledRpm = 80;

    /// <summary>Above this speed, the idling loop can't be heard any more.</summary>
    const float RunningRpm = 1000;

    // Seconds after which two thirds of a change are done.
    const float SpeedLag = 0.2f;
    const float SpeedLagWhenStopped = 0.45f;
    const float LoadLag = 0.12f;

    public PalloweCarController Truck = null!;
    public AudioSource Idle = null!, Coasting = null!, Pulling = null!, Shift = null!;

    readonly Gearbox gearbox = new();
    AutomaticGears lever = AutomaticGears.Drive;
    float load;

    public float Rpm { get; private set; }

    protected override void EachFrame()
    {
        var seconds = Host.Time.Delta;
        var wasShifting = gearbox.IsShifting;
        var pedal = Truck.isStarted ? Math.Clamp(Truck.currentAccelerationValue, 0, 1) : 0;
        var wanted = gearbox.Advance(seconds, Truck.currentGear, Truck.currentSpeed, pedal);
        Rpm = Truck.isStarted ? Follow(Rpm, wanted, seconds / SpeedLag) : Follow(Rpm, 0, seconds / SpeedLagWhenStopped);
        load = Follow(load, gearbox.IsShifting ? 0 : pedal, seconds / LoadLag);
        if (Truck.isStarted && (lever != Truck.currentGear || gearbox.IsShifting && !wasShifting))
            Shift.Play();
        lever = Truck.currentGear;
        BlendLoops();
    }

    static float Follow(float value, float wanted, float lags) => float.Lerp(wanted, value, MathF.Exp(-lags));

    void BlendLoops()
    {
        var running = Share(Gearbox.IdleRpm, RunningRpm);
        SetLoop(Idle, EngineNoise.IdleRpm, IdleVolume * Share(StalledRpm, Gearbox.IdleRpm) * MathF.Sqrt(1 - running));
        var level = MathF.Sqrt(running) * float.Lerp(0.8f, 1, Share(RunningRpm, Gearbox.TopRpm));
        SetLoop(Coasting, EngineNoise.RunningRpm, level * CoastingVolume * (1 - load));
        SetLoop(Pulling, EngineNoise.RunningRpm, level * PullingVolume * load);
    }

    float Share(float fromRpm, float toRpm) => Math.Clamp((Rpm - fromRpm) / (toRpm - fromRpm), 0, 1);

    /// <summary>
    /// Sets the pitch and volume of a loop. Loops with volume 0 keep playing, so that all stay in phase. Otherwise they could cancel each
    /// other when they are blended.
    /// </summary>
    void SetLoop(AudioSource loop, float madeAtRpm, float volume)
    {
        loop.Pitch = Rpm / madeAtRpm;
        loop.Volume = volume;
        if (Rpm < StalledRpm)
            loop.Stop();
        else if (!loop.IsPlaying)
            loop.Play();
    }
}
