namespace Streethaul.Sim.Samples;

/// <summary>The point from which a character feels for the ground.</summary>
public sealed class GroundCasterAuthoring : SceneComponent;

public struct GroundCasterComponent
{
    public bool Hit;

    /// <summary>A mask of layers.</summary>
    public uint CastingLayer;

    /// <summary>Metres down to the ground; <see cref="float.MaxValue"/> if there is none.</summary>
    public float Distance;
}

/// <summary>On a character: his caster.</summary>
public struct GroundCasterRef
{
    public Entity CasterEntity;
}

sealed class GroundCasterAuthoringBaker : Baker<GroundCasterAuthoring>
{
    protected override void Bake(GroundCasterAuthoring authored) => AddComponent<GroundCasterComponent>(GetEntity());
}
