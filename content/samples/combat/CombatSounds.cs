/*
 * Holds one shared SoundData for each combat sound and generates its clips only when it is first
 * read. The properties unwrap the lazy fields, so later reads return the same object without
 * synthesising again. Reading All generates every sound that doesn't exist yet.
 */
using Streethaul.Sim.Sound;

namespace Streethaul.Content.Samples;

/// <summary>The sounds of guns and their hits. A city that plays them by their ids needs them in its sound container.</summary>
static class CombatSounds
{
    const int FirstId = 100; // above all ids of the city's own sounds

    /// <summary>
    /// The first argument is added to FirstId, so it must differ for each sound: the blast gets id
    /// 104. A new sound also has to be listed in All to reach code that collects the sounds there.
    /// </summary>
    static readonly Lazy<SoundData>
        revolver = OnFirstUse(0, "Revolver", 0.7f, 14, 160, CombatNoise.Revolver),
        tommyGun = OnFirstUse(1, "Tommy gun", 0.55f, 14, 160, CombatNoise.TommyGun),
        reload = OnFirstUse(2, "Reload", 0.5f, 6, 25, CombatNoise.Reload),
        bulletHit = OnFirstUse(3, "Bullet hit", 0.55f, 8, 70, CombatNoise.BulletHit),
        blast = OnFirstUse(4, "Blast", 1, 25, 260, CombatNoise.Blast),
        steps = OnFirstUse(5, "Steps", 0.3f, 4, 20, CombatNoise.Step, CombatNoise.OtherStep);

    public static SoundData Revolver => revolver.Value;
    public static SoundData TommyGun => tommyGun.Value;
    public static SoundData Reload => reload.Value;
    public static SoundData BulletHit => bulletHit.Value;
    public static SoundData Blast => blast.Value;
    public static SoundData Steps => steps.Value;

    public static IEnumerable<SoundData> All => [Revolver, TommyGun, Reload, BulletHit, Blast, Steps];

    /// <summary>
    /// Each function passed as a clip runs once, when the value is first read. Steps passes two and
    /// so gets two clips to vary between.
    /// </summary>
    static Lazy<SoundData> OnFirstUse(
        int number,
        string name,
        float volume,
        float reach,
        float farDistance,
        params Func<AudioClip>[] clips) =>
        new(() => new SoundData
        {
            Id = FirstId + number,
            Name = name,
            randomSound = true,
            Multiclips = [.. clips.Select(static make => make())],
            ClipVolume = volume,
            Reach = reach,
            FarDistance = farDistance,
        });
}
