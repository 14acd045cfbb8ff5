namespace Streethaul.Content;

/// <summary>Plays a sound each time its object is switched on.</summary>
public sealed class PlaysSoundWhenShown : SceneComponent
{
    public AudioClip? Clip;

    AudioSource source = null!;

    protected override void Wake() => source = Object.Add<AudioSource>(s =>
    {
        s.Clip = Clip;
        s.SpatialBlend = 0;
        s.Volume = 0.6f;
    });
    protected override void TurnedOn() => source.Play();
}
