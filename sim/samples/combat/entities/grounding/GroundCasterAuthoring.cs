namespace Streethaul.Sim.Samples;

/// <summary>The point from which the distance between a character and the ground is measured.</summary>
public sealed class GroundCasterAuthoring : SceneComponent;

public struct GroundCasterComponent
{
    public bool Hit;

    /// <summary>The layers that count as ground, as a mask.</summary>
    public uint CastingLayer;

    /// <summary>Distance down to the ground in metres; <see cref="float.MaxValue"/> if there is none.</summary>
    public float Distance;
}

/// <summary>Refers from a character to the entity with its <see cref="GroundCasterComponent"/>.</summary>
public struct GroundCasterRef
{
    public Entity CasterEntity;
}

sealed class GroundCasterAuthoringBaker : Baker<GroundCasterAuthoring>
{
    protected override void Bake(GroundCasterAuthoring authored) => AddComponent<GroundCasterComponent>(GetEntity());
}
