namespace Streethaul.Content;

/// <summary>The named tracks and how they are played. Nobody speaks in this game, so the speech tracks are silent.</summary>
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
