/*
 * Plays the engine and tyre sounds and tunes them to the truck's speed. FirstFrame silences the
 * tyres and warns about missing references, then EachFrame starts or stops the tyre sound and sets
 * volume and pitch. The engine sound is started and stopped by separate calls. With useSounds
 * false, all of these do nothing.
 */
namespace Streethaul.Driving;

/// <summary>Plays the sounds of the engine and of the rolling tyres.</summary>
public sealed class PalloweSoundController : SceneComponent
{
    public bool useSounds;
    public PalloweCarController? palloweCarController;
    public AudioSource? tireAudio, engineAudio;
    public float maxVolume = 0.5f;

    /// <summary>True while the sound of the tyres is playing.</summary>
    public bool alreadyPlaying;

    protected override void FirstFrame()
    {
        if (!useSounds)
            return;
        alreadyPlaying = false;
        if (palloweCarController?.vehicleRB is null || tireAudio is null || engineAudio is null)
            Log.Warning("palloweSoundController is missing some references. Ignore or attach them if you want to have sound controls.");
        if (tireAudio is null)
            return;
        tireAudio.Volume = 0;
        tireAudio.Stop();
    }

    public void TurnOnEngineSound()
    {
        if (useSounds)
            engineAudio?.Play();
    }

    public void TurnOffEngineSound()
    {
        if (useSounds)
            engineAudio?.Stop();
    }

    protected override void EachFrame()
    {
        if (!useSounds || palloweCarController is not { vehicleRB: { } body } truck || tireAudio is null || engineAudio is null)
            return;
        var rolls = !truck.stationary && !truck.InAir();
        // Acts only on a change, so Play isn't called again in each frame of rolling.
        if (rolls != alreadyPlaying)
        {
            if (rolls)
                tireAudio.Play();
            else
                tireAudio.Stop();
            alreadyPlaying = rolls;
        }
        var speed = body.Velocity.Length();
        // At speed 75 the volume is 0.5 * 0.5 = 0.25 by default, and from 150 it stays at
        // maxVolume. The pitches have no upper limit: at 75 they are 2.3 and 3.8.
        tireAudio.Volume = Math.Clamp(speed / 150, 0, 1) * maxVolume;
        tireAudio.Pitch = speed / 50 + 0.8f;
        engineAudio.Pitch = speed / 25 + 0.8f;
    }
}
