/*
 * Plays the sounds of a pedestrian's death where he died, for both HealthWithRagdollSystem and
 * HealthWithRagdollClientSystem. Without the playback singleton nothing is heard; a missing sound
 * config drops only the sound that it names.
 */
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Pedestrians;

static class DeathSounds
{
    /// <summary>Only this type of damage plays the sound of an impact.</summary>
    const int LoudDamage = 1;

    const float LeastVolume = 0.4f, MostVolume = 1.2f;

    public static void Play(EntityManager entities, Vector3 position, int damageType, float forceMultiplier)
    {
        if (!entities.HasSingleton<SoundEventPlaybackSystem.Singleton>())
            return;
        var sounds = entities.Singleton<SoundEventPlaybackSystem.Singleton>();
        if (entities.HasSingleton<SoundConfigReference>())
            sounds.PlayOneShot(entities.Singleton<SoundConfigReference>().Config.DeathSoundId, position);
        if (damageType != LoudDamage || !entities.HasSingleton<CarSoundCommonConfigReference>())
            return;
        // Half the multiplier, kept in range: 0.7 gives 0.35 and is raised to 0.4, 2 gives 1, and
        // 3 is cut to 1.2.
        sounds.PlayOneShot(entities.Singleton<CarSoundCommonConfigReference>().Config.NpcHitSoundId, position,
            Math.Clamp(forceMultiplier * 0.5f, LeastVolume, MostVolume));
    }
}
