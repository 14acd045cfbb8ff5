namespace Streethaul.Sim.Sound;

/// <summary>
/// A pooled audio source. Its volume is the product of the clip's volume, the service's and the one set here. As long as none is set, the
/// service's counts twice.
/// </summary>
public sealed class AudioSourceBehaviour : SceneComponent
{
    public AudioSource audioSource = null!;

    float baseVolume = 1, sourceClipVolume = 1, currentClipVolume = 1;
    SoundData? currentData;
    AudioClip? currentClip;
    bool isMuted;

    /// <summary>Raised when the source is deactivated, which also happens when it is returned to its pool.</summary>
    public event Action<AudioSourceBehaviour>? OnDisabled;

    /// <summary>The game time at which a sound that plays once ends.</summary>
    public double DisableTime { get; set; }

    /// <summary>In seconds.</summary>
    public float Length => currentClip?.Length ?? 0;

    public float BaseVolume
    {
        set
        {
            baseVolume = value;
            SetVolume(currentClipVolume);
        }
    }

    public static Template CreateTemplate() => new("Sound", o =>
    {
        var source = o.Add<AudioSource>();
        o.Add<AudioSourceBehaviour>(b => b.audioSource = source);
    });

    protected override void TurnedOff() => OnDisabled?.Invoke(this);

    public void SetVolume(float volume)
    {
        currentClipVolume = volume;
        audioSource.Volume = isMuted ? 0 : sourceClipVolume * baseVolume * volume;
    }

    public void ResetVolume() => SetVolume(baseVolume);

    public void SetPitch(float pitch) => audioSource.Pitch = pitch;

    public void SetMute(bool isMute)
    {
        if (isMuted == isMute)
            return;
        isMuted = isMute;
        SetVolume(currentClipVolume);
    }

    /// <summary>Loops start at a random point. Otherwise the engines in a queue of cars would sound like a single one.</summary>
    public void Play() => audioSource.Play(audioSource.Loops ? Random.Shared.NextSingle() * Length : 0);

    public void Stop() => audioSource.Stop();

    /// <summary>Stops at once, without fading out.</summary>
    public void StopFadeout() => Stop();

    /// <summary>Restarts the current sound. If it isn't a loop and has several clips, a new random one is played.</summary>
    public void Replay()
    {
        if (currentData is null)
            return;
        if (audioSource.Loops)
            Play();
        else
            PlayOneShot(currentData.GetClip());
    }

    /// <summary>Returns false if there is no clip.</summary>
    public bool PlayOneShot(AudioClip? clip)
    {
        if (clip is null)
            return false;
        currentClip = clip;
        audioSource.Clip = clip;
        audioSource.Loops = false;
        audioSource.Play();
        return true;
    }

    public bool PlayOneShot(SoundData soundData, Vector3 position)
    {
        if (!Take(soundData))
            return false;
        Transform.Position = position;
        return PlayOneShot(currentClip);
    }

    public bool SetSound(SoundData soundData, bool autoPlay, bool loop)
    {
        audioSource.Loops = loop;
        if (!Take(soundData))
            return false;
        audioSource.Clip = currentClip;
        if (autoPlay)
            Play();
        return true;
    }

    public void Release(bool returnToPool)
    {
        Stop();
        currentClip = null;
        currentData = null;
        audioSource.Clip = null;
        if (returnToPool)
            ObjectPoolHelper.ReturnToPool(Object);
    }

    bool Take(SoundData soundData)
    {
        if (soundData.GetClip() is not { } clip)
        {
            Log.Error($"AudioSourceBehaviour. Sound '{soundData.Name}' clip is null.");
            return false;
        }
        currentClip = clip;
        currentData = soundData;
        sourceClipVolume = soundData.ClipVolume;
        audioSource.Reach = soundData.Reach;
        audioSource.FarDistance = soundData.FarDistance;
        audioSource.SpatialBlend = soundData.SpatialBlend;
        audioSource.Pitch = 1;
        ResetVolume();
        return true;
    }
}

public sealed class BuiltInSoundFactory : SimpleFactoryBase<AudioSourceBehaviour>
{
    public BuiltInSoundFactory() => template = AudioSourceBehaviour.CreateTemplate();
}
