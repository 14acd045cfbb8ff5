namespace Streethaul.Content;

/// <summary>The sound and the settings of each track. The speech tracks have no sound, because no speech was recorded.</summary>
static class SoundTracks
{
    public static void AddTo(AudioManager manager)
    {
        manager.clipLookup[eAudioTrack.IntroUI] = Sounds.Title;
        manager.clipLookup[eAudioTrack.GarageAmbience] = Sounds.Garage;
        manager.clipLookup[eAudioTrack.CityAmbience] = Sounds.City;
        manager.clipLookup[eAudioTrack.WaterSpray] = Sounds.WaterSpray;
        manager.clipSettingsLookup[eAudioTrack.IntroUI] = new AudioClipSettings(loop: true, volume: 0.5f);
        manager.clipSettingsLookup[eAudioTrack.GarageAmbience] = new AudioClipSettings(loop: true, volume: 0.35f);
        manager.clipSettingsLookup[eAudioTrack.CityAmbience] = new AudioClipSettings(loop: true, volume: 0.35f);
        manager.clipSettingsLookup[eAudioTrack.WaterSpray] = new AudioClipSettings(loop: true, volume: 0.6f, spatialBlend: 1);
    }
}
