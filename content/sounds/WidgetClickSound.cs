namespace Streethaul.Content;

/// <summary>Plays a click whenever a button or another widget is pressed.</summary>
public sealed class WidgetClickSound : SceneComponent
{
    AudioSource source = null!;

    protected override void Wake() => source = Object.Add<AudioSource>(s =>
    {
        s.Clip = Sounds.Click;
        s.SpatialBlend = 0;
        s.Volume = 0.5f;
    });

    protected override void TurnedOn() => Host.Ui.WidgetPressed += Click;
    protected override void TurnedOff() => Host.Ui.WidgetPressed -= Click;

    void Click() => source.Play();
}
