using System.Text.Json;
using System.Text.Json.Serialization;

namespace Streethaul.Ui;

public enum PedalDisplay
{
    /// <summary>Full under the mouse or a finger, faint once keys or a gamepad drive.</summary>
    Auto,
    Always,
    Hidden,
}

/// <summary>
/// What a player sets for this machine, not for the career: sound, window and controls. A service of the host; whoever
/// applies a value listens to <see cref="Changed"/>.
/// </summary>
public sealed class MachineSettings : IDisposable
{
    static readonly JsonSerializerOptions json = new() { WriteIndented = true, IncludeFields = true };

    public float MasterVolume = 0.8f, MusicVolume = 0.5f;
    public bool IsFullScreen;
    public PedalDisplay Pedals;

    /// <summary>Two pedals instead of a gear lever: braking at a standstill goes backwards.</summary>
    public bool HasAutomaticGearbox;

    /// <summary>Builds the whole job's way before the drive, with walls round it, instead of the city round the truck.</summary>
    public bool PreparesRoute;

    /// <summary>The same for this start of the game only.</summary>
    [JsonIgnore] public bool PreparesRouteOnce;

    public bool WantsPreparedRoute => PreparesRoute || PreparesRouteOnce;

    DelayedFile? file;

    public event Action? Changed;

    public static MachineSettings Of(Host host)
    {
        if (host.Service<MachineSettings>() is { } settings)
            return settings;
        host.SetService(settings = new MachineSettings());
        return settings;
    }

    /// <summary>Reads the settings of an earlier start, and keeps them in that file from now on. A damaged file counts as none.</summary>
    public static MachineSettings Load(Host host, string file)
    {
        MachineSettings? read = null;
        try
        {
            if (File.Exists(file))
                read = JsonSerializer.Deserialize<MachineSettings>(File.ReadAllText(file), json);
        }
        catch (Exception e) when (e is IOException or JsonException or UnauthorizedAccessException)
        {
            Log.Warning($"The settings in '{file}' can't be read: {e.Message}");
        }
        host.SetService(read ??= new MachineSettings());
        read.file = new DelayedFile(host, () => file, () => JsonSerializer.SerializeToUtf8Bytes(read, json));
        return read;
    }

    public void Change(Action<MachineSettings> change)
    {
        change(this);
        Changed?.Invoke();
        file?.Change();
    }

    public void Dispose() => file?.Write();
}
