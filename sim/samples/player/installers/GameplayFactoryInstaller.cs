/*
 * Gives the factories that create characters their weapon, bullet and sound services. Resolve goes
 * through four lists, whose base types take different sets of services, and then sets up the
 * player's scene factory, which also needs input and aim. The entity world service and the sound
 * player are read from their installers during Resolve, so they have to exist by then.
 */
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>Passes weapons, bullets and sounds to the factories of characters.</summary>
public sealed class GameplayFactoryInstaller : ManualReferenceInstaller
{
    public CitySettingsInitializerBase citySettingsInitializer = null!;
    public NpcEntityFactory npcEntityFactory = null!;
    public BulletEntityFactory bulletEntityFactory = null!;
    public BulletFactory bulletFactory = null!;
    public WeaponFactory weaponFactory = null!;
    public PlayerSceneNpcFactory playerSceneNpcFactory = null!;
    public CityCoreInstaller coreInstaller = null!;
    public GameplayUIInstaller gameplayUIInstaller = null!;
    public SoundInstaller soundInstaller = null!;

    public List<NpcHybridEntityFactoryBase> npcFactories = [];
    public List<NpcInCarFactoryBase> npcInCarFactories = [];
    public List<NpcHybridSceneFactoryBase> npcHybridFactories = [];
    public List<NpcSceneFactoryBase> npcSceneFactories = [];

    /// <summary>
    /// Evaluated at each use, but from one setting, so the factories share the same bullet factory
    /// as long as that setting does not change.
    /// </summary>
    IBulletFactory BulletFactory => citySettingsInitializer.KelvoSimulation ? bulletEntityFactory : bulletFactory;
    ISoundPlayer SoundPlayer => soundInstaller.SoundPlayer;

    public override void Resolve()
    {
        foreach (var factory in npcFactories)
            factory.Construct(coreInstaller.EntityWorldService!, npcEntityFactory, weaponFactory, BulletFactory, SoundPlayer);
        foreach (var factory in npcInCarFactories)
            factory.Construct(weaponFactory, BulletFactory, SoundPlayer);
        // These factories only receive the world service here, and no weapons, bullets or sounds.
        foreach (var factory in npcHybridFactories)
            factory.entityWorldService = coreInstaller.EntityWorldService!;
        foreach (var factory in npcSceneFactories)
            factory.Construct(weaponFactory, BulletFactory, SoundPlayer);
        // Reading the input and the aim creates them if nothing has asked for them yet.
        playerSceneNpcFactory.Construct(
            gameplayUIInstaller.Input,
            gameplayUIInstaller.PlayerShootTargetProvider,
            weaponFactory,
            BulletFactory,
            SoundPlayer);
    }
}
