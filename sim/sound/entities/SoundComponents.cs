namespace Streethaul.Sim.Sound;

public enum SoundType
{
    Default = 0,

    /// <summary>Played once where it is asked for.</summary>
    OneShot = 1,

    /// <summary>Follows an entity.</summary>
    Tracking = 2,

    /// <summary>Follows a car, which knows of it.</summary>
    TrackingVehicle = 3,

    /// <summary>Follows an entity for a set time.</summary>
    TrackingAndLoop = 4,
}

/// <summary>An entity with this can be heard, as soon as the sound service has a source for it.</summary>
public struct SoundComponent
{
    public int Id;
}

/// <summary>Written by whoever owns the sound.</summary>
public struct SoundVolume
{
    public float Volume;
    public float Pitch;
}

/// <summary>What the source was told last.</summary>
public struct SoundCacheVolume
{
    public float PreviousVolume;
    public float PreviousPitch;
}

public enum SoundEventType
{
    Default = 0,
    Stop = 1,
    StopFadeout = 2,
    Play = 3,
}

/// <summary>What the source is to do next.</summary>
public struct SoundEventComponent
{
    public SoundEventType NewEvent;
}

public static class SoundEventExtension
{
    /// <summary>The default leaves an event that is pending.</summary>
    public static bool SetEvent(this ref SoundEventComponent sound, SoundEventType newEvent)
    {
        if (newEvent == SoundEventType.Default)
            return false;
        sound.NewEvent = newEvent;
        return true;
    }
}

/// <summary>The sound is where this entity is, and ends with it.</summary>
public struct TrackSoundComponent
{
    public Entity TargetEntity;
}

/// <summary>The sound ends after a while. Seconds.</summary>
public struct LoopSoundData
{
    public float Duration;

    /// <summary>On the world's clock; 0 before it has started.</summary>
    public float FinishTimestamp;
}

/// <summary>The sound starts after a while. Seconds.</summary>
public struct SoundDelayData
{
    public float Duration;

    /// <summary>On the world's clock; 0 before the wait has started.</summary>
    public float FinishTimestamp;
}

public struct OneShot;

/// <summary>Enabled while the entity has a source.</summary>
public struct AudioSourceBehaviourRef
{
    public AudioSourceBehaviour? Value;
}

public record struct SoundSharedType(SoundType SoundType);
