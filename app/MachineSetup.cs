using Streethaul.Desktop;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.App;

/// <summary>Brings what the player sets for this machine to the window and the speakers.</summary>
sealed class MachineSetup(Host host, GameWindow window)
{
    const string File = "machine.json";

    bool fillsScreen;

    /// <param name="keeps">Reads the settings of earlier starts and saves changes.</param>
    public void Start(bool keeps)
    {
        var folder = host.Service<PersistentFolder>()?.Path;
        var settings = keeps && folder is not null ? MachineSettings.Load(host, Path.Combine(folder, File)) : MachineSettings.Of(host);
        settings.Changed += () => Apply(settings);
        Apply(settings);
    }

    void Apply(MachineSettings settings)
    {
        SoundWorld.Of(host).Volume = settings.MasterVolume;
        SoundWorld.Of(host).MusicVolume = settings.MusicVolume;
        if (fillsScreen == settings.IsFullScreen)
            return;
        window.FillScreen(fillsScreen = settings.IsFullScreen);
    }
}
