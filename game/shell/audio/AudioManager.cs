using System.Collections;
using System.Numerics;

namespace Streethaul.Shell;

public enum eAudioTrack
{
    None,
    WaterSpray,
    TutorialSpeech01,
    TutorialSpeech02,
    TutorialSpeech03,
    TutorialSpeech04,
    IntroUI,
    GarageAmbience,
    CityAmbience,
}

/// <summary>How a track is played.</summary>
public sealed record AudioClipSettings(bool loop = false, float volume = 1, float pitch = 1, float spatialBlend = 0);

/// <summary>Plays the few named tracks (music, ambience, the water jet), each at most once at a time, with fades.</summary>
public sealed class AudioManager : Singleton<AudioManager>, IAudioManager
{
    const int ExtraSources = 10;
    static readonly AudioClipSettings defaultSettings = new();

    /// <summary>A track without a clip is silent.</summary>
    public readonly Dictionary<eAudioTrack, AudioClip> clipLookup = [];
    public readonly Dictionary<eAudioTrack, AudioClipSettings> clipSettingsLookup = [];

    readonly List<AudioSource> sources = [];

    /// <summary>The source of each track that was started, until it is stopped and has faded out.</summary>
    readonly Dictionary<eAudioTrack, AudioSource> workingSourcesLookup = [];
    readonly HashSet<eAudioTrack> stopping = [];

    public AudioManager() => dontDestroy = true;

    protected override void FirstFrame()
    {
        for (var i = 0; i <= ExtraSources; i++)
            CreateNewSource();
    }

    public AudioSource CreateNewSource()
    {
        var source = Object.Scene.Create("Audio source", Object).Add<AudioSource>();
        sources.Add(source);
        return source;
    }

    /// <summary>
    /// Returns a source that isn't playing. Sources that were destroyed with the object to which they were attached are removed first.
    /// </summary>
    public AudioSource GetAvailableAudioSource()
    {
        sources.RemoveAll(s => !s.Exists());
        return sources.Find(s => !s.IsPlaying) ?? CreateNewSource();
    }

    /// <summary>
    /// Starts a track. Does nothing if it has no clip, or if it was started before and hasn't been stopped and faded out since.
    /// </summary>
    public void PlayTrack(eAudioTrack track, Transform? attachTo = null, float fadeInSeconds = 0)
    {
        ForgetDestroyed();
        if (workingSourcesLookup.ContainsKey(track) || !clipLookup.TryGetValue(track, out var clip))
            return;
        var source = GetAvailableAudioSource();
        if (attachTo is not null)
        {
            source.Transform.SetParent(attachTo, keepWorld: false);
            ZVUtils.Reset(source.Transform);
        }
        source.Clip = clip;
        var settings = ApplySettings(source, track);
        workingSourcesLookup[track] = source;
        Host.Tweens.CancelAll(source);
        source.Play();
        Host.Tweens.Value(source, 0, settings.volume, fadeInSeconds, v => source.Volume = v).SetRealTime();
    }

    public void StopTrack(eAudioTrack track, float fadeOutSeconds = 0)
    {
        ForgetDestroyed();
        if (!workingSourcesLookup.TryGetValue(track, out var source) || !stopping.Add(track))
            return;
        Host.Tweens.CancelAll(source);
        Host.Tweens.Value(source, GetSettings(track).volume, 0, fadeOutSeconds, v => source.Volume = v).SetRealTime()
            .OnComplete(() => Free(track, source));
    }

    void Free(eAudioTrack track, AudioSource source)
    {
        workingSourcesLookup.Remove(track);
        stopping.Remove(track);
        source.Stop();
        source.Clip = null;
        source.Transform.SetParent(Transform);
        source.Transform.Position = Vector3.Zero;
    }

    void ForgetDestroyed()
    {
        foreach (var (track, source) in workingSourcesLookup)
        {
            if (source.Exists())
                continue;
            workingSourcesLookup.Remove(track);
            stopping.Remove(track);
        }
    }

    /// <summary>Applies all settings of the track but the volume, which the fade-in raises from 0.</summary>
    public AudioClipSettings ApplySettings(AudioSource source, eAudioTrack track)
    {
        var settings = GetSettings(track);
        source.IsMusic = track is eAudioTrack.IntroUI or eAudioTrack.GarageAmbience or eAudioTrack.CityAmbience;
        source.Loops = settings.loop;
        source.Pitch = settings.pitch;
        source.SpatialBlend = settings.spatialBlend;
        source.Volume = 0;
        return settings;
    }

    public AudioClipSettings GetSettings(eAudioTrack track) => clipSettingsLookup.GetValueOrDefault(track, defaultSettings);

    // ---- the tutorial's voice ----

    static readonly Dictionary<eTutorialStep, eAudioTrack> tutorialAudioTrack =
        new() { [eTutorialStep.NewCareerStarted] = eAudioTrack.TutorialSpeech01 };

    public static eAudioTrack GetTutorialTrack(eTutorialStep step) => tutorialAudioTrack.GetValueOrDefault(step);

    /// <summary>Length of the speech for a step in seconds; 0 if there is none.</summary>
    public float GetTutorialTrackDuration(eTutorialStep step) => clipLookup.GetValueOrDefault(GetTutorialTrack(step))?.Length ?? 0;

    IEnumerator IService.Initialize()
    {
        yield return null;
    }

    protected override void Removed()
    {
        base.Removed();
        foreach (var source in sources)
            if (source.Exists())
                source.Object.Destroy();
    }
}
