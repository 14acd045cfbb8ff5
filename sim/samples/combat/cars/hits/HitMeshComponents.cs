namespace Streethaul.Sim.Samples;

// The components of hit meshes. A hit mesh is a copy of a car's mesh. It wobbles after a hit, while the car's usual mesh is hidden.

/// <summary>
/// Marks every hit mesh until it is destroyed. <see cref="CarHitReactionTakenIndex"/> remains longer, so a slot whose hit mesh no longer
/// has this tag has to be freed.
/// </summary>
public struct VehicleAnimatedHullTag;

public struct HitReactionVehicleBodyTag;

public struct AnimateHitReactionTag;

/// <summary>The phase of the wobbling. <see cref="CarAnimateHitReactionSystem"/> writes it.</summary>
public struct HitReactionMaterialDataComponent
{
    /// <summary>1 while <see cref="TValue"/> grows, 0 while it shrinks.</summary>
    public int IsForth;
    /// <summary>Between 0 and 1.</summary>
    public float TValue;

    public static HitReactionMaterialDataComponent GetDefault() => new() { IsForth = 1, TValue = 0.5f };
}

public struct HitReactionStateComponent
{
    /// <summary>When the wobbling ends, in seconds on the world's clock.</summary>
    public float ActivateTime;
}

/// <summary>By which share of its size the mesh is stretched at most.</summary>
public struct CarShaderDeviationData
{
    public Vector3 Value;
}

/// <summary>How much of the greatest stretch the mesh has now.</summary>
public struct CarShaderLerpData
{
    public float Value;
}

/// <summary>Enabled on a new hit mesh until <see cref="CarHitInitSystem"/> has stored it in its car's data.</summary>
public struct HitReactionInitComponent
{
    public Entity VehicleEntity;
}

/// <summary>
/// The slot that a hit mesh uses. The component remains when the hit mesh is destroyed, so that the slot is always freed.
/// </summary>
public struct CarHitReactionTakenIndex : IOutlivesEntity
{
    public int TakenIndex;
}

/// <summary>The hit mesh of a car that can wobble after a hit.</summary>
public struct CarHitReactionData
{
    /// <summary>Position of the car's mesh relative to the car.</summary>
    public Vector3 Offset;

    /// <summary>Entity.Null while the car doesn't wobble.</summary>
    public Entity HitMeshEntity;
}
