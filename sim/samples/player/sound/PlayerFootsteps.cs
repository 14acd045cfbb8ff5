using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>Bakes the sound of the player's footsteps.</summary>
public sealed class PlayerNpcSoundAuthoring : SceneComponent
{
    public SoundData? footstepsSoundData;
    public float footstepFrequency = 0.3f; // seconds between two steps at full speed
}

sealed class PlayerNpcSoundBaker : Baker<PlayerNpcSoundAuthoring>
{
    protected override void Bake(PlayerNpcSoundAuthoring authored)
    {
        if (authored.footstepsSoundData is not { } sound)
        {
            Log.Info("PlayerNpcSoundAuthoring sound data is missing");
            return;
        }
        var config = new PlayerNpcSoundConfig { FootstepsSoundId = sound.Id, FootstepFrequency = authored.footstepFrequency };
        AddComponent(CreateAdditionalEntity(), new PlayerNpcSoundConfigReference { Config = config });
    }
}

public sealed record PlayerNpcSoundConfig
{
    /// <summary>Negative for no sound.</summary>
    public int FootstepsSoundId { get; init; }
    public float FootstepFrequency { get; init; }
}

public struct PlayerNpcSoundConfigReference
{
    public PlayerNpcSoundConfig Config;
}

/// <summary>The sound of a character whose footsteps can be heard.</summary>
public struct PlayerSoundComponent
{
    /// <summary>Entity.Null for no sound.</summary>
    public Entity FootstepsSound;
    public bool FootstepsPlaying;
    public float FootstepTimestep;
    public float FootstepFrequency;
}

/// <summary>Adds the sound of footsteps to every new character of the player.</summary>
[CreatedOnRequest]
[RunsIn<StructuralInitGroup>]
public sealed class PlayerInitSoundSystem : BeginSimulationSystemBase
{
    Query template = null!, players = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The template for repeated sounds. A sound that is played once would be removed after the first step.
        template = SoundExtension.GetSoundQuery(Entities, SoundType.Default);
        players = Entities.Query().All<PlayerTag, AnimatorMovementComponent>().Absent<PlayerSoundComponent>();
        RunsOnlyWith(players);
        RunsOnlyWith(template);
        RunsOnlyWith<PlayerNpcSoundConfigReference>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<PlayerNpcSoundConfigReference>().Config;
        foreach (var player in players.ToArray())
        {
            var steps = config.FootstepsSoundId >= 0
                ? SoundExtension.CreateChildSoundEntity(GetCommandBuffer(), template.Single(), config.FootstepsSoundId, player)
                : Entity.Null;
            GetCommandBuffer().Add(player, new PlayerSoundComponent
            {
                FootstepsSound = steps,
                FootstepsPlaying = true,
                FootstepFrequency = config.FootstepFrequency,
            });
        }
    }
}

/// <summary>Plays the sound of footsteps at intervals that depend on the character's speed.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class PlayerSoundFootstepsSystem : EntitySystem
{
    /// <summary>The character stands if the animator's forward value is smaller than this.</summary>
    const float MinForwardValue = 0.2f;

    Query players = null!;

    protected override void OnCreate()
    {
        players = Entities.Query().All<PlayerTag, PlayerSoundComponent, AnimatorMovementComponent>();
        RunsOnlyWith(players);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in players)
        {
            var sounds = chunk.Write<PlayerSoundComponent>();
            var movements = chunk.Read<AnimatorMovementComponent>();
            foreach (var i in chunk)
                if (Entities.Exists(sounds[i].FootstepsSound) && Entities.Has<SoundEventComponent>(sounds[i].FootstepsSound))
                    Step(ref sounds[i], movements[i].CurrentForwardLerp, now);
        }
    }

    void Step(ref PlayerSoundComponent sound, float forward, float now)
    {
        ref var steps = ref Entities.Write<SoundEventComponent>(sound.FootstepsSound);
        sound.FootstepsPlaying = forward > MinForwardValue;
        if (!sound.FootstepsPlaying)
            steps.SetEvent(SoundEventType.StopFadeout);
        else if (now >= sound.FootstepTimestep)
        {
            sound.FootstepTimestep = now + sound.FootstepFrequency * (2 - forward);
            steps.SetEvent(SoundEventType.Play);
        }
    }
}
