using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>How fast somebody moves. Speeds in metres a second.</summary>
public struct PedestrianMovementSettings
{
    public float WalkingValue;
    public float RunningValue;
    public float RotationSpeed;

    /// <summary>Factor of the animation's own speed.</summary>
    public float AnimationSpeed;
    public float CurrentMovementSpeed;
    public float CurrentMovementSpeedSQ;
}

public struct PedestrianCommonSettings
{
    public int SkinIndex;

    /// <summary>Seconds on the world's clock.</summary>
    public float LoadSkinTimestamp;
}

/// <summary>The groups to whose nodes somebody keeps.</summary>
public struct PedestrianGroupComponent
{
    /// <summary>Every group there is.</summary>
    public const PedestrianGroupType All = (PedestrianGroupType)(-1);

    public PedestrianGroupType Value;
}

/// <summary>The room that somebody takes up.</summary>
public struct CircleColliderComponent
{
    /// <summary>Metres.</summary>
    public float Radius;
}

/// <summary>Enabled for the frame after somebody has appeared.</summary>
public struct SpawnEventTag;
