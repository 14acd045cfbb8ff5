using Streethaul.Desktop;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.App;

/// <summary>Applies the player's settings for this machine, such as full screen and volume.</summary>
sealed class MachineSetup(Host host, GameWindow window)
{
    const string File = "machine.json";

    bool fillsScreen;

    /// <param name="keeps">Whether the settings are read from the player's folder, and changes are saved there.</param>
    public void Start(bool keeps)
    {
        var settings = keeps ? MachineSettings.Load(host, File) : MachineSettings.Of(host);
        settings.Changed += () => Apply(settings);
        Apply(settings);
    }

    void Apply(MachineSettings settings)
    {
        SoundWorld.Of(host).Volume = settings.MasterVolume;
        SoundWorld.Of(host).MusicVolume = settings.MusicVolume;
        if (fillsScreen == settings.IsFullScreen)
            return;
        fillsScreen = settings.IsFullScreen;
        window.FillScreen(fillsScreen);
    }
}
