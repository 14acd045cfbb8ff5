/*
 * Plays a click for each widget press that the interface reports while this component is on.
 */
namespace Streethaul.Content;

/// <summary>Lets every pressed button be heard.</summary>
public sealed class PressedWidgetsClick : SceneComponent
{
    AudioSource source = null!;

    protected override void Wake() => source = Object.Add<AudioSource>(s =>
    {
        s.Clip = Sounds.Click;
        s.SpatialBlend = 0;
        s.Volume = 0.5f;
    });

    /// <summary>
    /// Needs its counterpart in TurnedOff: without it, switching on twice would call Click twice
    /// for one press.
    /// </summary>
    protected override void TurnedOn() => Host.Ui.WidgetPressed += Click;
    protected override void TurnedOff() => Host.Ui.WidgetPressed -= Click;

    void Click() => source.Play();
}
