namespace Streethaul.Engine;

/// <summary>Plays one clip at its object's position. The clip ends at the right time even if no sound device exists.</summary>
public sealed class AudioSource : Component
{
    public AudioClip? Clip;
    public float Volume = 1;

    /// <summary>Whether the music volume of the settings applies.</summary>
    public bool IsMusic;
    public float Pitch = 1;
    public bool Loops;

    /// <summary>0: equally loud everywhere. 1: heard from the object's position.</summary>
    public float SpatialBlend = 1;

    /// <summary>The distance up to which the sound has its full volume, in metres.</summary>
    public float Reach = 6;

    /// <summary>
    /// The distance beyond which the sound can't be heard, in metres. If it is infinite, the sound is always played; all
    /// others share a limited number of voices.
    /// </summary>
    public float FarDistance = float.PositiveInfinity;

    bool isFresh;

    public bool IsPlaying { get; private set; }

    /// <summary>The position in the clip, in seconds.</summary>
    public float Time { get; private set; }

    /// <summary>Counts the starts, so that a sound device notices a new one.</summary>
    internal int Starts { get; private set; }

    /// <summary>Starts from the beginning, or from <paramref name="time"/> seconds into the clip.</summary>
    public void Play(float time = 0)
    {
        if (Clip is not { Length: > 0 } clip || !Object.IsActiveInHierarchy)
            return;
        Time = time % clip.Length;
        Starts++;
        IsPlaying = true;
        isFresh = true;
        var playing = SoundWorld.Of(Host).Playing;
        if (!playing.Contains(this))
            playing.Add(this);
    }

    public void Stop() => IsPlaying = false;

    internal void Advance(float seconds)
    {
        if (Clip is not { Length: > 0 } clip)
        {
            IsPlaying = false;
            return;
        }
        // The sound device is told only at the end of the frame. A click, which is shorter than a frame, would have ended by then.
        if (isFresh)
        {
            isFresh = false;
            seconds = 0;
        }
        Time += seconds * MathF.Max(Pitch, 0);
        if (Time < clip.Length)
            return;
        if (Loops)
            Time %= clip.Length;
        else
        {
            IsPlaying = false;
            Time = 0;
        }
    }

    protected internal override void ActivityChanged(bool active)
    {
        if (!active)
            Stop();
    }

    protected internal override void Detached() => Stop();
}
