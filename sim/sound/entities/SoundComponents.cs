namespace Streethaul.Sim.Sound;

public enum SoundType
{
    Default = 0,

    /// <summary>Plays once at its position.</summary>
    OneShot = 1,

    /// <summary>Follows an entity.</summary>
    Tracking = 2,

    /// <summary>Follows a car, whose <see cref="CarSoundData"/> refers to it.</summary>
    TrackingVehicle = 3,

    /// <summary>Follows an entity for a set time.</summary>
    TrackingAndLoop = 4,
}

/// <summary>Makes an entity a sound. It is audible once the sound service has given it an audio source.</summary>
public struct SoundComponent
{
    public int Id;
}

/// <summary>The wanted volume and pitch, written by the system that controls the sound.</summary>
public struct SoundVolume
{
    public float Volume;
    public float Pitch;
}

/// <summary>The volume and pitch that the audio source has now.</summary>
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

/// <summary>What the audio source is to do next.</summary>
public struct SoundEventComponent
{
    public SoundEventType NewEvent;
}

public static class SoundEventExtension
{
    /// <summary><see cref="SoundEventType.Default"/> doesn't replace a pending event.</summary>
    public static bool SetEvent(this ref SoundEventComponent sound, SoundEventType newEvent)
    {
        if (newEvent == SoundEventType.Default)
            return false;
        sound.NewEvent = newEvent;
        return true;
    }
}

/// <summary>The sound follows this entity, and ends when the entity is destroyed.</summary>
public struct TrackSoundComponent
{
    public Entity TargetEntity;
}

/// <summary>Ends the sound after a time, in seconds.</summary>
public struct LoopSoundData
{
    public float Duration;

    /// <summary>World time; 0 before the sound has started.</summary>
    public float FinishTimestamp;
}

/// <summary>Delays the start of the sound by a time, in seconds.</summary>
public struct SoundDelayData
{
    public float Duration;

    /// <summary>World time; 0 before the delay has started.</summary>
    public float FinishTimestamp;
}

public struct OneShot;

/// <summary>Enabled while the entity has an audio source.</summary>
public struct AudioSourceBehaviourRef
{
    public AudioSourceBehaviour? Value;
}

public record struct SoundSharedType(SoundType SoundType);
