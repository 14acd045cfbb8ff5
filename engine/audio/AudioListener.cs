namespace Streethaul.Engine;

/// <summary>Sounds are heard from its object's place, and no longer from the main camera's. Of several, the latest counts.</summary>
public sealed class AudioListener : SceneComponent
{
    protected internal override void TurnedOn() => SoundWorld.Of(Host).Listeners.Add(this);

    protected internal override void TurnedOff() => SoundWorld.Of(Host).Listeners.Remove(this);
}
