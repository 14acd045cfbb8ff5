namespace Streethaul.Engine;

/// <summary>Plays one clip at its object's place. It ends by itself also where nothing can be heard.</summary>
public sealed class AudioSource : Component
{
    public AudioClip? Clip;
    public float Volume = 1;

    /// <summary>Has a volume of its own in the settings.</summary>
    public bool IsMusic;
    public float Pitch = 1;
    public bool Loops;

    /// <summary>0 is heard the same everywhere, 1 comes from the object's place.</summary>
    public float SpatialBlend = 1;

    /// <summary>Metres up to which it keeps its full volume.</summary>
    public float Reach = 6;

    /// <summary>
    /// Metres beyond which it can't be heard. Infinite for what the player always hears; all others share a limited number of voices.
    /// </summary>
    public float FarDistance = float.PositiveInfinity;

    bool isFresh;

    public bool IsPlaying { get; private set; }

    /// <summary>Seconds into the clip.</summary>
    public float Time { get; private set; }

    /// <summary>Grows with every start, so that a device can tell a new one.</summary>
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
        // The frame that started it has passed before a device hears of it, and a click is shorter than a frame.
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
