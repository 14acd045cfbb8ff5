/*
 * Mutes the sound service in PreInitialize, creates the sound systems in InitClient and lifts the
 * mute in LateInitialize. Construct must run before all of them, as they use the services and the
 * config it stores. Initialize calls InitClient itself only in single player or without a network
 * status; in a network game InitClient needs a call of its own. If the config has no sounds, no
 * playback system is created and the mute stays.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;

namespace Streethaul.Sim;

/// <summary>Creates the sound systems, and keeps the sound muted until the city has started.</summary>
public sealed class SoundLevelInitializer : InitializerBase, IPreInitializer, ILateInitializer
{
    /// <summary>Null if sounds aren't played by audio sources.</summary>
    BuiltInSoundService? builtInSoundService;
    ISoundService soundService = null!;
    ISoundPlayer soundPlayer = null!;
    SoundLevelConfig soundLevelConfig = null!;

    /// <summary>
    /// Hides the inherited World, so that the sound systems go to the client world; the inherited
    /// one serves only if there is no network status or no client world.
    /// </summary>
    new EntityWorld World => NetworkStatus?.ClientWorld ?? base.World;

    public void Construct(
        ISoundService soundService,
        ISoundPlayer soundPlayer,
        SoundLevelConfig soundLevelConfig,
        BuiltInSoundService? builtInSoundService)
    {
        this.soundService = soundService;
        this.soundPlayer = soundPlayer;
        this.soundLevelConfig = soundLevelConfig;
        this.builtInSoundService = builtInSoundService;
    }

    public void PreInitialize() => soundService.Mute();

    public override void Initialize()
    {
        if (NetworkStatus is null or { Singleplayer: true })
            InitClient();
    }

    public override void InitClient()
    {
        var world = World;
        // Returns before the service is initialized and before a listener is created, so
        // CrowdSound and CustomAudioListener count only if HasSounds is true.
        if (!soundLevelConfig.HasSounds)
        {
            world.SwitchActiveUnmanagedSystem<SoundLoopSystem>(false);
            return;
        }
        soundService.Initialize();
        world.GetOrCreate<SoundEventPlaybackSystem>().Initialize(soundPlayer);
        // Without this service only the init system is left out; the systems below are created in
        // either case.
        if (builtInSoundService is not null)
            world.GetOrCreate<VantrelSoundInitSystem>().Initialize(builtInSoundService);
        world.CreateAndAddSystemManaged<VantrelSoundEventPlaybackSystem>();
        world.CreateAndAddSystemManaged<VantrelSoundDelaySystem>();
        world.CreateAndAddSystemManaged<VantrelSoundEntityVolumeSystem>();
        world.CreateAndAddSystemUnmanaged<VantrelSoundSyncPositionSystem>();
        world.CreateAndAddSystemUnmanaged<VantrelSoundTrackTargetEntitySystem>();
        if (soundLevelConfig.CrowdSound)
            world.CreateAndAddSystemUnmanaged<CrowdSoundSystem>();
        if (soundLevelConfig.CustomAudioListener)
            CreateListener(world.Entities);
    }

    /// <summary>Creates an audio listener that follows the player.</summary>
    void CreateListener(EntityManager entities)
    {
        var listener = entities.Create(
            ComponentType.Of<CopyTransformToSceneObject>(),
            ComponentType.Of<PlayerTrackerTag>(),
            ComponentType.Of<LocalTransform>(),
            ComponentType.Of<LocalToWorld>(),
            ComponentType.Of<SceneObjectRef>(),
            ComponentType.Of<TransformRef>());
        // Create received only component types, so the starting values are written here: identity
        // places the listener at the origin, without rotation.
        entities.Write<LocalTransform>(listener) = LocalTransform.Identity;
        entities.Write<LocalToWorld>(listener).Value = Matrix4x4.Identity;
        var listenerObject = Object.Scene.Create("AudioListener");
        listenerObject.Add<AudioListener>();
        HybridEntityUtils.SetEntity(entities, listenerObject, listener, enableComponent: false);
    }

    public void LateInitialize()
    {
        if (soundLevelConfig.HasSounds)
            soundService.Unmute();
    }
}
