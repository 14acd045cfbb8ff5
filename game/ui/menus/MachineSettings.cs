using System.Text.Json;
using System.Text.Json.Serialization;

namespace Streethaul.Ui;

public enum PedalDisplay
{
    /// <summary>Pedals are clearly visible under the mouse or a finger, and faint while the player uses keys or a gamepad.</summary>
    Auto,
    Always,
    Hidden,
}

/// <summary>
/// Settings that belong to this machine and not to the career: sound, window and controls. The host keeps them. Components that
/// apply a setting listen to <see cref="Changed"/>.
/// </summary>
public sealed class MachineSettings
{
    static readonly JsonSerializerOptions json = new() { WriteIndented = true, IncludeFields = true };

    public float MasterVolume = 0.8f, MusicVolume = 0.5f;
    public bool IsFullScreen;
    public PedalDisplay Pedals;

    /// <summary>Whether the truck has two pedals and no gear lever. Braking while it stands then makes it reverse.</summary>
    public bool HasAutomaticGearbox;

    /// <summary>
    /// Whether the job's whole route is built before the drive, with walls round it, instead of the city round the truck.
    /// </summary>
    public bool PreparesRoute;

    /// <summary>Like <see cref="PreparesRoute"/>, but only until the game is closed.</summary>
    [JsonIgnore] public bool PreparesRouteOnce;

    public bool WantsPreparedRoute => PreparesRoute || PreparesRouteOnce;

    PlayerFile? file;

    public event Action? Changed;

    public static MachineSettings Of(Host host) => host.ServiceOrNew<MachineSettings>();

    /// <summary>Reads the settings from a file in the player's folder, and saves all changes there from now on.</summary>
    public static MachineSettings Load(Host host, string name)
    {
        var file = new PlayerFile(host, name, "Your settings", () => JsonSerializer.Serialize(Of(host), json)) { IsRecord = true };
        var settings = file.Read(static text => JsonSerializer.Deserialize<MachineSettings>(text, json)) ?? new();
        settings.file = file;
        settings.MasterVolume = Math.Clamp(settings.MasterVolume, 0, 1);
        settings.MusicVolume = Math.Clamp(settings.MusicVolume, 0, 1);
        host.SetService(settings);
        return settings;
    }

    public void Change(Action<MachineSettings> change)
    {
        change(this);
        Changed?.Invoke();
        file?.Change();
    }
}
