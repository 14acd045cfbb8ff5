namespace Streethaul.Sim.Samples;

// What a hit mesh consists of: a copy of a car's body that twitches while the body itself is hidden.

/// <summary>Marks a live hit mesh.</summary>
public struct VehicleAnimatedHullTag;

public struct HitReactionVehicleBodyTag;

public struct AnimateHitReactionTag;

/// <summary>How far the twitch has got. Written by <see cref="CarAnimateHitReactionSystem"/>.</summary>
public struct HitReactionMaterialDataComponent
{
    /// <summary>1 on the way there, anything else on the way back.</summary>
    public int IsForth;
    public float TValue;

    public static HitReactionMaterialDataComponent GetDefault() => new() { IsForth = 1, TValue = 0.5f };
}

public struct HitReactionStateComponent
{
    /// <summary>Seconds on the world's clock at which the reaction ends.</summary>
    public float ActivateTime;
}

/// <summary>By which share of its size the body swells at most.</summary>
public struct CarShaderDeviationData
{
    public Vector3 Value;
}

/// <summary>How much of that it swells now.</summary>
public struct CarShaderLerpData
{
    public float Value;
}

/// <summary>Enabled on a new hit mesh until its car knows it.</summary>
public struct HitReactionInitComponent
{
    public Entity VehicleEntity;
}

/// <summary>
/// The slot that the hit mesh holds. It stays behind when the hit mesh is destroyed, so that the slot is freed in any case.
/// </summary>
public struct CarHitReactionTakenIndex : IOutlivesEntity
{
    public int TakenIndex;
}

/// <summary>On every car that can twitch.</summary>
public struct CarHitReactionData
{
    /// <summary>Where the car's body is, seen from the car.</summary>
    public Vector3 Offset;

    /// <summary>Null while the car doesn't twitch.</summary>
    public Entity HitMeshEntity;
}
