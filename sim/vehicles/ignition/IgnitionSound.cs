using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Vehicles;

/// <summary>Sets the pitch and volume of an engine's sound while the engine starts or stops.</summary>
readonly struct IgnitionSound(
    EntityManager entities,
    CarIgnitionConfig ignition,
    CarStopEngineConfig stop,
    CarSharedDataConfigReference cars)
{
    /// <summary>Raises pitch and volume along the curves, after the starter's sound.</summary>
    /// <param name="left">Seconds until the engine runs.</param>
    internal void RunUp(in CarSoundData sound, int model, float left)
    {
        if (ignition.StartedTimeDuration <= 0 || !TryGetVolume(sound, out var entity))
            return;
        var progress = (ignition.StartedTimeDuration - left) / ignition.StartedTimeDuration;
        var engine = CarSharedConfigUtils.GetEngineData(cars, model);
        entities.Write<SoundVolume>(entity) = new SoundVolume
        {
            Volume = float.Lerp(engine.MinVolume, ignition.MaxVolume, BlobCurveUtils.Evaluate(ignition.EngineStartedVolumeCurve, progress)),
            Pitch = float.Lerp(engine.MinPitch, ignition.MaxPitch, BlobCurveUtils.Evaluate(ignition.EngineStartedPitchCurve, progress)),
        };
    }

    /// <summary>Lowers pitch and volume until the engine is silent.</summary>
    /// <param name="left">Seconds until the stop is over.</param>
    internal void FadeOut(in CarSoundData sound, int model, float left)
    {
        if (!TryGetVolume(sound, out var entity))
            return;
        var progress = (stop.StoppingDuration + stop.IdleAfterStopping - left) / stop.StoppingDuration;
        progress = float.IsNaN(progress) ? 1 : Math.Clamp(progress, 0, 1);
        var engine = CarSharedConfigUtils.GetEngineData(cars, model);
        entities.Write<SoundVolume>(entity) = new SoundVolume
        {
            Volume = left <= stop.IdleAfterStopping ? 0 : float.Lerp(engine.MinVolume, stop.TargetMinVolume, progress),
            Pitch = float.Lerp(engine.MinPitch, stop.TargetMinPitch, progress),
        };
    }

    bool TryGetVolume(in CarSoundData sound, out Entity entity)
    {
        entity = sound.SoundEntity;
        return sound.CarSoundType == CarSoundType.Driving && entities.Has<SoundVolume>(entity);
    }
}
