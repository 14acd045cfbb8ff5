namespace Streethaul.Content;

/// <summary>Lets one hear that a trailer is coupled or let go.</summary>
public sealed class HitchClank : SceneComponent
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
