/*
 * Hands either the built-in sound service or silent dummies to the sound components, depending on
 * whether the level's configuration has sounds.
 */
using Streethaul.Sim.Sound;

namespace Streethaul.Sim;

/// <summary>Chooses the service that plays the scene's sounds.</summary>
public sealed class SoundInstaller : ManualReferenceInstaller
{
    public SoundLevelConfigHolder soundLevelConfigHolder = null!;
    public BuiltInSoundService? builtInSoundService;
    public SoundLevelInitializer soundLevelInitializer = null!;
    public SoundManager soundManager = null!;

    ISoundService? soundService;
    ISoundPlayer? soundPlayer;

    /// <summary>
    /// Chosen on first read and then kept, so a later change of HasSounds has no effect. With
    /// sounds, this and SoundPlayer are the same object, and builtInSoundService must be set.
    /// </summary>
    public ISoundService SoundService => soundService ??= HasSounds ? builtInSoundService! : new DummySoundService();
    public ISoundPlayer SoundPlayer => soundPlayer ??= HasSounds ? builtInSoundService! : new DummySoundPlayer();

    bool HasSounds => soundLevelConfigHolder.HasSounds;

    public override void Resolve()
    {
        soundLevelInitializer.Construct(SoundService, SoundPlayer, soundLevelConfigHolder.SoundLevelConfig!, builtInSoundService);
        soundManager.Construct(SoundPlayer);
    }
}
