/*
 * Passes one-shot sounds on to the player handed to Construct; before that call, or when the sound
 * data is null, a request is silently dropped.
 */
namespace Streethaul.Sim.Sound;

/// <summary>Plays sounds for scene components.</summary>
public sealed class SoundManager : SingletonSceneComponent<SoundManager>
{
    ISoundPlayer? player;

    public void Construct(ISoundPlayer player) => this.player = player;

    public void PlayOneShot(SoundData? soundData, Vector3 position, float volume = 1)
    {
        if (soundData is not null)
            player?.PlayOneShot(soundData, position, volume);
    }
}
