namespace Streethaul.Content;

/// <summary>The named tracks and how they are played. A track without a recording is silent.</summary>
static class SoundTracks
{
    public static void AddTo(AudioManager manager)
    {
        manager.clipSettingsLookup[eAudioTrack.IntroUI] = new AudioClipSettings(loop: true, volume: 0.5f);
        manager.clipSettingsLookup[eAudioTrack.GarageAmbience] = new AudioClipSettings(loop: true, volume: 0.35f);
        manager.clipSettingsLookup[eAudioTrack.CityAmbience] = new AudioClipSettings(loop: true, volume: 0.35f);
        manager.clipSettingsLookup[eAudioTrack.WaterSpray] = new AudioClipSettings(loop: true, volume: 0.6f, spatialBlend: 1);
    }
}
