namespace Streethaul.Engine;

/// <summary>
/// Sounds are heard from its object's position instead of the main camera's. If there are several listeners, the last one counts.
/// </summary>
public sealed class AudioListener : SceneComponent
{
    protected internal override void TurnedOn() => SoundWorld.Of(Host).Listeners.Add(this);

    protected internal override void TurnedOff() => SoundWorld.Of(Host).Listeners.Remove(this);
}
