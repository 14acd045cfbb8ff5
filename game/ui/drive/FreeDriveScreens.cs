/*
 * Runs a speedometer and a pause menu that cross-fades with the display. Speed arrives through the
 * truck's event, and the frame update covers the times when no event comes. Pausing sets the
 * host's time scale to 0, so the fade runs in real time.
 */
namespace Streethaul.Ui;

/// <summary>The speedometer and the pause menu of a drive without a job. They need neither a player nor the hub.</summary>
public sealed class FreeDriveScreens : SceneComponent
{
    const float FadeSeconds = 0.15f;

    public CanvasGroup menu = null!, display = null!;
    public Button buttonPause = null!, buttonResume = null!, buttonQuit = null!;
    public Label textSpeed = null!;
    public Image imageSpeed = null!;

    Speedometer speedometer = null!;
    DrivenTruck truck = null!;
    int fade = -1;

    protected override void Wake()
    {
        speedometer = new Speedometer(textSpeed, imageSpeed);
        truck = new DrivenTruck(Host);
        buttonPause.Clicked += () => Pause(true);
        buttonResume.Clicked += () => Pause(false);
        buttonQuit.Clicked += Host.QuitAfterFrame;
        menu.SetVisible(false);
        menu.Object.SetActive(false);
    }

    protected override void FirstFrame() => truck.Find();

    /// <summary>
    /// Wake must have created the speedometer by now, because the handler is bound to that
    /// instance. The event is static, so TurnedOff has to take the handler off again.
    /// </summary>
    protected override void TurnedOn() => PalloweCarController.constantTruckSpeedEvent += speedometer.UpdateSpeedDisplay;
    protected override void TurnedOff() => PalloweCarController.constantTruckSpeedEvent -= speedometer.UpdateSpeedDisplay;

    protected override void EachFrame() => speedometer.Update(Host.Time.Delta, truck.Current);

    void Pause(bool pauses)
    {
        Host.Time.Scale = pauses ? 0 : 1;
        menu.Interactable = menu.BlocksPointer = pauses;
        // Active in both directions, or a fade-out couldn't be seen. The completion switches the
        // menu off after resuming.
        menu.Object.SetActive(true);
        Host.Tweens.Cancel(fade);
        // Starts from the present alpha, so resuming halfway through a fade doesn't jump.
        fade = Host.Tweens.Value(menu, menu.Alpha, pauses ? 1 : 0, FadeSeconds, alpha =>
        {
            menu.Alpha = alpha;
            display.Alpha = 1 - alpha;
        }).SetRealTime()
            .OnComplete(() => menu.Object.SetActive(pauses)).Id;
    }

    protected override void AppPaused(bool paused)
    {
        if (paused)
            Pause(true);
    }

    /// <summary>
    /// The time scale belongs to the host and outlasts this component. Leaving while paused would
    /// otherwise keep time stopped.
    /// </summary>
    protected override void Removed() => Host.Time.Scale = 1;
}
