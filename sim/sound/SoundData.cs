namespace Streethaul.Sim.Sound;

/// <summary>One sound, with its clips and settings.</summary>
public class SoundData : AssetRecord
{
    /// <summary>Identifies the sound in requests and settings.</summary>
    public int Id;
    public bool Loop;
    public float ClipVolume = 1;

    /// <summary>Whether a random clip of <see cref="Multiclips"/> is played each time.</summary>
    public bool randomSound;
    public AudioClip? AudioClip;
    public List<AudioClip> Multiclips = [];

    /// <summary>The sound has its full volume up to this distance, in metres.</summary>
    public float Reach = 6;

    /// <summary>The sound is inaudible beyond this distance, in metres.</summary>
    public float FarDistance = 80;

    /// <summary>0 sounds the same everywhere, 1 sounds from its position.</summary>
    public float SpatialBlend = 1;

    public AudioClip? GetClip()
    {
        if (!randomSound)
            return AudioClip;
        return Multiclips.Count > 0 ? Multiclips[Random.Shared.Next(Multiclips.Count)] : null;
    }
}

/// <summary>All sounds of a scene.</summary>
public sealed class SoundDataContainer : AssetRecord
{
    /// <summary>Entries may be null, for example if their sound was removed.</summary>
    public List<SoundData> soundDatas = [];

    public List<SoundData> Sounds => soundDatas;

    public SoundData? GetSoundById(int id) => soundDatas.Find(sound => sound?.Id == id);
    public bool HasSoundData(SoundData soundData) => soundDatas.Contains(soundData);

    /// <summary>Returns false if the sound is already in the list.</summary>
    public bool AddSoundData(SoundData soundData)
    {
        if (HasSoundData(soundData))
            return false;
        soundDatas.Add(soundData);
        return true;
    }

    public bool RemoveSoundData(SoundData soundData) => soundDatas.Remove(soundData);
    public void ClearNull() => soundDatas.RemoveAll(static sound => sound is null);
}
