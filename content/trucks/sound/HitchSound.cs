namespace Streethaul.Content;

/// <summary>Plays a sound when a trailer is coupled or uncoupled.</summary>
public sealed class HitchSound : SceneComponent
{
    public TrailerHitch Hitch = null!;
    public AudioSource Source = null!;

    bool wasAttached;

    protected override void EachFrame()
    {
        if (Hitch.IsAttached == wasAttached)
            return;
        wasAttached = Hitch.IsAttached;
        Source.Play();
    }
}
