using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>How the player's steps sound.</summary>
public sealed class PlayerNpcSoundAuthoring : SceneComponent
{
    public SoundData? footstepsSoundData;
    public float footstepFrequency = 0.3f; // seconds between steps at full speed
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
    /// <summary>Below 0 for silent steps.</summary>
    public int FootstepsSoundId { get; init; }
    public float FootstepFrequency { get; init; }
}

public struct PlayerNpcSoundConfigReference
{
    public PlayerNpcSoundConfig Config;
}

/// <summary>On a character whose steps are heard.</summary>
public struct PlayerSoundComponent
{
    /// <summary>The null entity for silent steps.</summary>
    public Entity FootstepsSound;
    public bool FootstepsPlaying;
    public float FootstepTimestep;
    public float FootstepFrequency;
}

/// <summary>Gives every new character of the player the sound of his steps.</summary>
[CreatedOnRequest]
[RunsIn<StructuralInitGroup>]
public sealed class PlayerInitSoundSystem : BeginSimulationSystemBase
{
    Query template = null!, players = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        template = SoundExtension.GetSoundQuery(Entities, SoundType.Default); // one that plays once would be gone after the first step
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

/// <summary>Has a step heard as often as the character's feet touch the ground.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class PlayerSoundFootstepsSystem : EntitySystem
{
    /// <summary>Of the walking movement. Below it he stands.</summary>
    const float LeastWalk = 0.2f;

    Query players = null!;

    protected override void OnCreate()
    {
        players = Entities.Query().All<PlayerTag, PlayerSoundComponent, AnimatorMovementComponent>();
        RunsOnlyWith(players);
    }

    protected override void OnUpdate()
    {
        float now = (float)World.Time.ElapsedTime;
        foreach (var chunk in players)
        {
            var sounds = chunk.Write<PlayerSoundComponent>();
            var movements = chunk.Read<AnimatorMovementComponent>();
            foreach (int i in chunk)
                if (Entities.Exists(sounds[i].FootstepsSound) && Entities.Has<SoundEventComponent>(sounds[i].FootstepsSound))
                    Step(ref sounds[i], movements[i].CurrentForwardLerp, now);
        }
    }

    void Step(ref PlayerSoundComponent sound, float forward, float now)
    {
        ref var steps = ref Entities.Write<SoundEventComponent>(sound.FootstepsSound);
        sound.FootstepsPlaying = forward > LeastWalk;
        if (!sound.FootstepsPlaying)
            steps.SetEvent(SoundEventType.StopFadeout);
        else if (now >= sound.FootstepTimestep)
        {
            sound.FootstepTimestep = now + sound.FootstepFrequency * (2 - forward);
            steps.SetEvent(SoundEventType.Play);
        }
    }
}
