using System.Diagnostics;

namespace Streethaul.Desktop;

/// <summary>Sound where there is a device for it; looks again now and then when there is none or it was unplugged.</summary>
public sealed class SoundOutput : IAudioDevice, IDisposable
{
    static readonly TimeSpan retryAfter = TimeSpan.FromSeconds(3);

    readonly Stopwatch sinceLook = new();
    Speakers? speakers;
    bool isMissing;

    public void Play(SoundPicture picture)
    {
        if (!sinceLook.IsRunning || sinceLook.Elapsed > retryAfter) Look();
        speakers?.Play(picture);
    }

    void Look()
    {
        sinceLook.Restart();
        if (isMissing) return;
        if (speakers is { IsLost: false }) return;
        speakers?.Dispose();
        speakers = Open();
    }

    Speakers? Open()
    {
        try
        {
            if (Speakers.Open() is { } found) return found;
            Log.WarnOnce("No sound device was found: the game is silent.");
        }
        catch (Exception e) when (e is DllNotFoundException or FileNotFoundException or EntryPointNotFoundException)
        {
            isMissing = true;
            Log.Warning($"The sound library couldn't be loaded, so the game is silent: {e.Message}");
        }
        return null;
    }

    public void Dispose() => speakers?.Dispose();
}
