namespace Streethaul.Ui;

/// <summary>The rows of the settings screen for this machine. Each press on a button chooses its next value.</summary>
public sealed class MachineSettingsRows : SceneComponent
{
    public Slider sliderMasterVolume = null!, sliderMusicVolume = null!;
    public Button buttonWindow = null!, buttonPedals = null!, buttonGearbox = null!, buttonMap = null!;
    public Label textWindow = null!, textPedals = null!, textGearbox = null!, textMap = null!;

    MachineSettings Settings => MachineSettings.Of(Host);

    protected override void Wake()
    {
        sliderMasterVolume.Changed += value => Settings.Change(s => s.MasterVolume = value);
        sliderMusicVolume.Changed += value => Settings.Change(s => s.MusicVolume = value);
        buttonWindow.Clicked += () => Change(s => s.IsFullScreen = !s.IsFullScreen);
        buttonPedals.Clicked += () => Change(s => s.Pedals = (PedalDisplay)(((int)s.Pedals + 1) % 3));
        buttonGearbox.Clicked += () => Change(s => s.HasAutomaticGearbox = !s.HasAutomaticGearbox);
        buttonMap.Clicked += () => Change(s => s.PreparesRoute = !s.PreparesRoute);
    }

    void Change(Action<MachineSettings> change)
    {
        Settings.Change(change);
        Show(Settings);
    }

    public void Show(MachineSettings settings)
    {
        sliderMasterVolume.SetWithoutEvent(settings.MasterVolume);
        sliderMusicVolume.SetWithoutEvent(settings.MusicVolume);
        textWindow.Text = settings.IsFullScreen ? "Full screen" : "Window";
        textPedals.Text = settings.Pedals switch
        {
            PedalDisplay.Auto => "Auto: faint while you drive by keys",
            PedalDisplay.Always => "Always: clearly visible",
            _ => "Hidden: they still work",
        };
        textGearbox.Text = settings.HasAutomaticGearbox ? "Automatic: hold the brake to reverse" : "Manual: shift between R, N and D";
        textMap.Text = settings.PreparesRoute ? "Prepared route: only the job's way, between walls" : "Free city: drive wherever you like";
    }
}
