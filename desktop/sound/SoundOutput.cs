using System.Diagnostics;

namespace Streethaul.Desktop;

/// <summary>
/// Plays sound if there is a device. If not, or if the device was unplugged, it searches for a new one every few seconds. A search takes
/// long, so it runs on a worker task.
/// </summary>
public sealed class SoundOutput : IAudioDevice, IDisposable
{
    static readonly TimeSpan retryAfter = TimeSpan.FromSeconds(5);

    readonly IEnumerable<AudioClip> clips;
    readonly Stopwatch sinceLook = new();
    Task<Speakers?>? search;
    Speakers? speakers;
    bool isMissing;

    /// <param name="clips">All sounds of the game. They are loaded into each device that is found.</param>
    public SoundOutput(IEnumerable<AudioClip> clips)
    {
        this.clips = clips;
        AlsaMessages.Silence();
    }

    public void Play(SoundPicture picture)
    {
        if (search is null && (!sinceLook.IsRunning || sinceLook.Elapsed > retryAfter))
            Look();
        if (search is { IsCompleted: true })
        {
            speakers = search.Result;
            search = null;
            sinceLook.Restart();
        }
        speakers?.Play(picture);
    }

    void Look()
    {
        sinceLook.Restart();
        if (isMissing || speakers is { IsLost: false })
            return;
        speakers?.Dispose();
        speakers = null;
        search = Task.Run(Open);
    }

    Speakers? Open()
    {
        try
        {
            var found = Speakers.Open();
            if (found is null)
                Log.WarnOnce("No sound device was found: the game is silent.");
            found?.Load(clips);
            return found;
        }
        catch (Exception e) when (e is DllNotFoundException or FileNotFoundException or EntryPointNotFoundException)
        {
            isMissing = true;
            Log.Warning($"The sound library couldn't be loaded, so the game is silent: {e.Message}");
        }
        return null;
    }

    public void Dispose()
    {
        speakers?.Dispose();
        search?.Result?.Dispose();
    }
}
