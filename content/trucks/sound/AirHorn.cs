using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>Plays the horn while its key is held. Volume and pitch rise at the start and fall at the end, as with compressed air.</summary>
public sealed class AirHorn : SceneComponent
{
    const float FullVolume = 0.6f, SecondsToFill = 0.06f, SecondsToEmpty = 0.14f;

    public AudioSource Source = null!;

    bool isPressed;
    float pressure;

    protected override void TurnedOn() => DriveControls.Of(Host).Actions.Listen(DriveAction.Horn, Press);

    protected override void TurnedOff()
    {
        DriveControls.Of(Host).Actions.Forget(DriveAction.Horn, Press);
        isPressed = false;
        pressure = 0;
        Source.Stop();
    }

    void Press(float value) => isPressed = value > 0;

    protected override void EachFrame()
    {
        pressure = Math.Clamp(pressure + Host.Time.Delta / (isPressed ? SecondsToFill : -SecondsToEmpty), 0, 1);
        Source.Volume = FullVolume * pressure;
        Source.Pitch = float.Lerp(0.93f, 1, pressure);
        if (pressure == 0)
            Source.Stop();
        else if (!Source.IsPlaying)
            Source.Play();
    }
}
