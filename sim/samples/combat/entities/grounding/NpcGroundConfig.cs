namespace Streethaul.Sim.Samples;

/// <summary>At which distances from the ground a character stands or falls. They are in metres, measured from its caster.</summary>
public sealed record NpcGroundConfig
{
    /// <summary>How far down the raycast looks for ground.</summary>
    public float CastDistance { get; init; } = 6;

    /// <summary>A falling character that is nearer to the ground than this prepares to land.</summary>
    public float StopFallingDistance { get; init; } = 6;

    /// <summary>A character falls if the ground is farther away than this.</summary>
    public float FallingDistance { get; init; } = 2;

    /// <summary>A character stands if the ground is nearer than this.</summary>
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
