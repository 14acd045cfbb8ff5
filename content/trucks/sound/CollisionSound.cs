namespace Streethaul.Content;

/// <summary>Plays a sound when a truck or a trailer hits something. A sign gives a light clang, a house a deep crash.</summary>
public sealed class CollisionSound : SceneComponent
{
    /// <summary>Impulse in newton seconds of a hit that is just audible.</summary>
    const float SoftHit = 400;

    /// <summary>Impulse in newton seconds of a hit with full volume.</summary>
    const float HardHit = 40000;

    const float SecondsBetweenHits = 0.25f;

    /// <summary>Speed from which a loose object is heard however light it is, in metres a second.</summary>
    const float WalkingPace = 1.5f;

    public AudioSource Source = null!;

    double quietUntil;

    protected override void CollisionBegan(Contact contact)
    {
        var knocksOver = contact.Other.Body is not null && contact.RelativeVelocity.Length() > WalkingPace;
        if (contact.Impulse < SoftHit && !knocksOver || contact.Other.Object.Layer == Layers.Ground || Host.Time.Now < quietUntil)
            return;
        quietUntil = Host.Time.Now + SecondsBetweenHits;
        var hardness = MathF.Sqrt(MathF.Min(contact.Impulse / HardHit, 1));
        Source.Volume = float.Lerp(0.25f, 0.9f, hardness);
        Source.Pitch = float.Lerp(1.5f, 0.9f, hardness);
        Source.Play();
    }
}
