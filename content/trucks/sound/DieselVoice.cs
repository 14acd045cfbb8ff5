namespace Streethaul.Content;

/// <summary>
/// The engine as it is heard: three loops blended by how fast it turns and how hard it works. One loop stretched over the
/// whole range would howl like a siren, because what rings in the block would rise with it.
/// </summary>
public sealed class DieselVoice : SceneComponent
{
    const float IdleVolume = 0.36f, CoastingVolume = 0.42f, PullingVolume = 0.8f;

    /// <summary>Turns a minute: below the first nothing fires, above the second nothing is left of the idle's knocking.</summary>
    const float StalledRpm = 80, RunningRpm = 1000;

    /// <summary>Seconds in which two thirds of a change are done.</summary>
    const float FlywheelLag = 0.2f, RunDownLag = 0.45f, LoadLag = 0.12f;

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
        Rpm = Truck.isStarted ? Follow(Rpm, wanted, seconds / FlywheelLag) : Follow(Rpm, 0, seconds / RunDownLag);
        load = Follow(load, gearbox.IsShifting ? 0 : pedal, seconds / LoadLag);
        if (Truck.isStarted && (lever != Truck.currentGear || gearbox.IsShifting && !wasShifting))
            Shift.Play();
        lever = Truck.currentGear;
        Blend();
    }

    static float Follow(float value, float wanted, float lags) => float.Lerp(wanted, value, MathF.Exp(-lags));

    void Blend()
    {
        var running = Share(Gearbox.IdleRpm, RunningRpm);
        Sound(Idle, EngineNoise.IdleRpm, IdleVolume * Share(StalledRpm, Gearbox.IdleRpm) * MathF.Sqrt(1 - running));
        var level = MathF.Sqrt(running) * float.Lerp(0.8f, 1, Share(RunningRpm, Gearbox.TopRpm));
        Sound(Coasting, EngineNoise.RunningRpm, level * CoastingVolume * (1 - load));
        Sound(Pulling, EngineNoise.RunningRpm, level * PullingVolume * load);
    }

    float Share(float fromRpm, float toRpm) => Math.Clamp((Rpm - fromRpm) / (toRpm - fromRpm), 0, 1);

    /// <summary>Silent loops run on, so that all stay in step and blend without cancelling each other.</summary>
    void Sound(AudioSource loop, float madeAtRpm, float volume)
    {
        loop.Pitch = Rpm / madeAtRpm;
        loop.Volume = volume;
        if (Rpm < StalledRpm)
            loop.Stop();
        else if (!loop.IsPlaying)
            loop.Play();
    }
}
