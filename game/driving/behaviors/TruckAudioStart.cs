/*
 * Starts the ambience track at the first switch-on; nothing here clears initialized, so switching
 * off and on again changes only isOn and doesn't restart the fade.
 */
namespace Streethaul.Driving;

/// <summary>Fades in the city's ambient sound when the drive begins.</summary>
public sealed class TruckAudioStart : PlayerBehavior
{
    const float FadeInSeconds = 3.5f;

    public Transform? truckTransform;
    public bool initialized;

    public TruckAudioStart() => playerBehavior = ePlayerBehaviors.TruckAudio;

    public override void Toggle(bool on)
    {
        isOn = on;
        if (!on || initialized)
            return;
        initialized = true;
        Object.SetActive(true);
        AudioManager.Instance.PlayTrack(eAudioTrack.CityAmbience, null, FadeInSeconds);
    }
}
