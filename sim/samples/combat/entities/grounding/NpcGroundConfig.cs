namespace Streethaul.Sim.Samples;

/// <summary>When a character stands and when he falls, in metres below his caster.</summary>
public sealed record NpcGroundConfig
{
    /// <summary>How far down he feels for ground.</summary>
    public float CastDistance { get; init; } = 6;

    /// <summary>Nearer than this, he gets ready to land.</summary>
    public float StopFallingDistance { get; init; } = 6;

    /// <summary>Farther than this, he falls.</summary>
    public float FallingDistance { get; init; } = 2;

    /// <summary>Nearer than this, he stands.</summary>
    public float GroundedDistance { get; init; } = 0.1f;
}

public struct NpcGroundConfigReference
{
    public NpcGroundConfig Config;
}

public sealed class NpcGroundConfigAuthoring : SceneComponent
{
    public float castDistance = 6, stopFallingDistance = 6, fallingDistance = 2, groundedDistance = 0.1f;
}

sealed class NpcGroundConfigAuthoringBaker : Baker<NpcGroundConfigAuthoring>
{
    protected override void Bake(NpcGroundConfigAuthoring authored) =>
        AddComponent(CreateAdditionalEntity(), new NpcGroundConfigReference
        {
            Config = new NpcGroundConfig
            {
                CastDistance = authored.castDistance,
                StopFallingDistance = authored.stopFallingDistance,
                FallingDistance = authored.fallingDistance,
                GroundedDistance = authored.groundedDistance,
            },
        });
}
