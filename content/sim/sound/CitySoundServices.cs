using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Adds the city's sounds, such as the engines of passing cars, the horns of impatient drivers, and the voices on busy pavements.
/// </summary>
static class CitySoundServices
{
    /// <summary>
    /// Distance in metres from the truck within which engines are played. The camera may be 26 m behind the truck, and an engine is heard
    /// for 45 m.
    /// </summary>
    const float EnginesWithin = 70;

    /// <summary>Adds the settings that are baked.</summary>
    public static SoundLevelConfigHolder Author(SceneObject authored)
    {
        var level = authored.Add<SoundLevelConfigHolder>(l => l.soundLevelConfig = new SoundLevelConfig());
        authored.Add<SoundEntityAuthoring>();
        authored.Add<CarCommonSoundConfigAuthoring>(c =>
        {
            c.soundLevelConfigHolder = level;
            c.collisionSound = CitySounds.Crash;
            c.npcHitSound = CitySounds.Thud;
            c.soundCullingType = SoundCullingType.ByDistance;
            c.enableDistance = EnginesWithin;
        });
        authored.Add<PedestrianCommonSoundConfigAuthoring>(c => c.Config = new()
        {
            DeathSoundId = CitySounds.CryId,
            EnterTramSoundId = CitySounds.TramDoorId,
            ExitTramSoundId = CitySounds.TramDoorId,
        });
        authored.Add<TrafficHornConfigAuthoring>(c => c.Config = new()
        {
            ChanceToStart = 0.25f,
            MinDelay = 6,
            MaxDelay = 15,
            MinHornDuration = 0.3f,
            MaxHornDuration = 0.8f,
        });
        authored.Add<CrowdSoundAuthoring>(c =>
        {
            c.soundLevelConfigHolder = level;
            c.crowdSoundData = CitySounds.Crowd;
            c.innerCrowdSoundCount = 8;
            c.outerCrowdSoundCount = 25;
            c.minCrowdSoundCount = 2;
            c.innerCellOfset = 5;
            c.outerCellOfset = 10;
        });
        return level;
    }

    /// <summary>Adds the services that play the sounds.</summary>
    public static void AddTo(SceneObject start, SoundLevelConfigHolder level)
    {
        var initializer = start.Add<SoundLevelInitializer>();
        var sources = start.Scene.Create("City sounds");
        var service = sources.Add<BuiltInSoundService>(s =>
        {
            s.soundDataContainer = CitySounds.Container;
            s.builtInSoundFactory = sources.Add<BuiltInSoundFactory>(f => f.poolSize = 32);
            s.oneShotSoundFactory = sources.Add<BuiltInSoundFactory>(f => f.poolSize = 16);
        });
        start.Get<ManualSceneContext>()!.Installers.Add(start.Add<SoundInstaller>(i =>
        {
            i.soundLevelConfigHolder = level;
            i.builtInSoundService = service;
            i.soundLevelInitializer = initializer;
            i.soundManager = sources.Add<SoundManager>();
        }));
        start.Get<CityBootstrapBase>()!.Initializers.Add(initializer);
    }
}
