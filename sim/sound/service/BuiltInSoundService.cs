/*
 * Lends audio sources from its pools, starts sounds on them and keeps the volume and mute state of
 * those in use. Initialize must run first, as it fills the pools and the table of sounds by id.
 * Sources for sound entities and loops come from GetSound and are dropped by Forget when they are
 * deactivated, whereas one-shot sources are timed and returned by EachFrame.
 */
namespace Streethaul.Sim.Sound;

/// <summary>Plays the simulation's sounds on audio sources from two pools. For the main thread only.</summary>
public sealed class BuiltInSoundService : SceneComponent, ISoundService, ISoundPlayer
{
    readonly record struct ActiveLoopData(AudioSourceBehaviour Behaviour, Transform? FollowTransform);

    readonly List<AudioSourceBehaviour> allLiveSounds = [];
    readonly List<AudioSourceBehaviour> oneShotSounds = [];
    readonly Dictionary<object, ActiveLoopData> activeLoops = [];
    readonly Dictionary<int, SoundData> allData = [];
    bool mute;

    /// <summary>Provides the audio sources of sound entities and loops.</summary>
    public BuiltInSoundFactory builtInSoundFactory = null!;
    public BuiltInSoundFactory oneShotSoundFactory = null!;
    public SoundDataContainer soundDataContainer = null!;

    /// <summary>The volume of all sounds together.</summary>
    public float volume = 0.6f;

    public List<SoundData> Sounds => soundDataContainer.Sounds;

    public void Initialize()
    {
        builtInSoundFactory.Populate();
        oneShotSoundFactory.Populate();
        // If two sounds share an id, the first one in the list stays and the other is logged.
        foreach (var sound in Sounds)
            if (sound is not null && !allData.TryAdd(sound.Id, sound))
                Log.Error($"BuiltInSoundService. AudioClip '{sound.AudioClip?.Name ?? "null"}' id {sound.Id} id duplication found");
    }

    public SoundData? GetSoundById(int id)
    {
        if (allData.TryGetValue(id, out var sound))
            return sound;
        Log.Error($"BuiltInSoundService. Sound id {id} doesn't exist.");
        return null;
    }

    public void Mute() => SetMute(true);
    public void Unmute() => SetMute(false);

    public void ChangeVolume(float volume)
    {
        this.volume = volume;
        foreach (var source in allLiveSounds)
            source.BaseVolume = volume;
    }

    /// <summary>
    /// Returns an audio source for a sound. The caller may use it until its object is deactivated, for example because it is returned to
    /// its pool.
    /// </summary>
    public AudioSourceBehaviour? GetSound(int id, bool autoPlay)
    {
        // The id is looked up first, so an unknown one takes no source from the pool.
        if (GetSoundById(id) is not { } sound || GetSound(oneshot: false, userVolume: 1) is not { } source)
            return null;
        // This fails if the sound has no clip. The source isn't registered yet, so it has to be
        // returned here.
        if (!source.SetSound(sound, autoPlay, sound.Loop))
        {
            source.Release(returnToPool: true);
            return null;
        }
        allLiveSounds.Add(source);
        source.OnDisabled += Forget;
        return source;
    }

    public void PlayOneShot(int id, Vector3 position, float volume)
    {
        if (GetSoundById(id) is { } sound)
            PlayOneShot(sound, position, volume);
    }

    public void PlayOneShot(SoundData soundData, Vector3 position, float volume)
    {
        if (GetSound(oneshot: true, volume) is not { } source)
            return;
        if (!source.PlayOneShot(soundData, position))
        {
            source.Release(returnToPool: true);
            return;
        }
        allLiveSounds.Add(source);
        // Length comes from the clip that PlayOneShot has just set, so this must follow that call.
        // A clip of 1.5 s started at 20 ends at 21.5.
        source.DisableTime = Host.Time.Now + source.Length;
        oneShotSounds.Add(source);
    }

    public void PlayLoop(int id, object owner, Transform? followTransform)
    {
        // An owner that already has a loop keeps it, even if the id is another one.
        if (!activeLoops.ContainsKey(owner) && GetSound(id, autoPlay: true) is { } source)
            activeLoops.Add(owner, new ActiveLoopData(source, followTransform));
    }

    public void StopLoop(object owner)
    {
        // The return to the pool deactivates the source, which leads to Forget, so allLiveSounds
        // needs no change here.
        if (activeLoops.Remove(owner, out var loop))
            loop.Behaviour.Release(returnToPool: true);
    }

    protected override void EachFrame()
    {
        // If the followed object is destroyed, the loop plays on at its last position until it is
        // stopped.
        foreach (var loop in activeLoops.Values)
            if (loop.FollowTransform is { Object.IsDestroyed: false } followed)
                loop.Behaviour.Transform.Position = followed.Position;
        // Runs backwards, because RemoveAt shifts the later elements.
        for (var i = oneShotSounds.Count - 1; i >= 0; i--)
        {
            var source = oneShotSounds[i];
            if (Host.Time.Now <= source.DisableTime)
                continue;
            oneShotSounds.RemoveAt(i);
            allLiveSounds.Remove(source);
            source.Release(returnToPool: true);
        }
    }

    AudioSourceBehaviour? GetSound(bool oneshot, float userVolume)
    {
        var source = (oneshot ? oneShotSoundFactory : builtInSoundFactory).Get();
        if (source is null)
            return null;
        source.SetMute(mute);
        // With the default volume of 0.6 and a userVolume of 0.5, the base volume is 0.3.
        source.BaseVolume = volume * userVolume;
        return source;
    }

    void Forget(AudioSourceBehaviour source)
    {
        // The source may serve another sound later, so the subscription must not outlast this use.
        source.OnDisabled -= Forget;
        allLiveSounds.Remove(source);
        foreach (var (owner, loop) in activeLoops)
            if (loop.Behaviour == source)
                activeLoops.Remove(owner);
        // The source is being deactivated already, so it is only cleared here and not returned to
        // the pool.
        source.Release(returnToPool: false);
    }

    void SetMute(bool isMute)
    {
        mute = isMute;
        foreach (var source in allLiveSounds)
            source.SetMute(isMute);
    }
}
