namespace Streethaul.Sim.Sound;

/// <summary>One sound of the city.</summary>
public class SoundData : AssetRecord
{
    /// <summary>By which requests and settings name it.</summary>
    public int Id;
    public bool Loop;
    public float ClipVolume = 1;

    /// <summary>Each time another of <see cref="Multiclips"/>.</summary>
    public bool randomSound;
    public AudioClip? AudioClip;
    public List<AudioClip> Multiclips = [];

    /// <summary>Metres up to which it keeps its full volume.</summary>
    public float Reach = 6;

    /// <summary>Metres beyond which it can't be heard.</summary>
    public float FarDistance = 80;

    /// <summary>0 is heard the same everywhere, 1 comes from its place.</summary>
    public float SpatialBlend = 1;

    public AudioClip? GetClip()
    {
        if (!randomSound)
            return AudioClip;
        return Multiclips.Count > 0 ? Multiclips[Random.Shared.Next(Multiclips.Count)] : null;
    }
}

/// <summary>All sounds of a level.</summary>
public sealed class SoundDataContainer : AssetRecord
{
    public List<SoundData> soundDatas = [];

    public List<SoundData> Sounds => soundDatas;

    public SoundData? GetSoundById(int id) => soundDatas.Find(sound => sound.Id == id);
    public bool HasSoundData(SoundData soundData) => soundDatas.Contains(soundData);

    /// <summary>False when it is there already.</summary>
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
