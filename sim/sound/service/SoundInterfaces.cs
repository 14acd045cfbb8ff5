namespace Streethaul.Sim.Sound;

/// <summary>Provides a scene's sounds, and mutes them.</summary>
public interface ISoundService
{
    List<SoundData> Sounds { get; }
    SoundData? GetSoundById(int id);
    void Initialize();
    void Mute();
    void Unmute();
}

/// <summary>Plays sounds that have no entity. For the main thread only.</summary>
public interface ISoundPlayer
{
    void PlayOneShot(SoundData soundData, Vector3 position, float volume);
    void PlayOneShot(int id, Vector3 position, float volume);

    /// <summary>Does nothing if the owner already has a loop.</summary>
    void PlayLoop(int id, object owner, Transform? followTransform);
    void StopLoop(object owner);
}

/// <summary>For scenes without sounds.</summary>
public sealed class DummySoundPlayer : ISoundPlayer
{
    public void PlayOneShot(SoundData soundData, Vector3 position, float volume) { }
    public void PlayOneShot(int id, Vector3 position, float volume) { }
    public void PlayLoop(int id, object owner, Transform? followTransform) { }
    public void StopLoop(object owner) { }
}

/// <summary>For scenes without sounds. Looking up a sound there is a mistake, so it throws an exception.</summary>
public sealed class DummySoundService : ISoundService
{
    public List<SoundData> Sounds => throw new NotImplementedException();
    public SoundData? GetSoundById(int id) => throw new NotImplementedException();
    public void Initialize() { }
    public void Mute() { }
    public void Unmute() { }
}
