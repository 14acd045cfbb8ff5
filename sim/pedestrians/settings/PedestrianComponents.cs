using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>How fast a pedestrian moves. Speeds are in metres a second.</summary>
public struct PedestrianMovementSettings
{
    public float WalkingValue;
    public float RunningValue;
    public float RotationSpeed;

    /// <summary>Factor on the speed of the animation.</summary>
    public float AnimationSpeed;
    public float CurrentMovementSpeed;
    public float CurrentMovementSpeedSQ;
}

public struct PedestrianCommonSettings
{
    public int SkinIndex;

    /// <summary>World time in seconds at which the pedestrian's skin was last loaded or changed.</summary>
    public float LoadSkinTimestamp;
}

/// <summary>The groups of a pedestrian. He avoids nodes that allow none of them.</summary>
public struct PedestrianGroupComponent
{
    public const PedestrianGroupType All = (PedestrianGroupType)(-1);

    public PedestrianGroupType Value;
}

/// <summary>The circle on the ground that a pedestrian takes up.</summary>
public struct CircleColliderComponent
{
    /// <summary>Metres.</summary>
    public float Radius;
}

/// <summary>
/// Enabled for one frame after the usual spawner has created the pedestrian, if
/// <see cref="PedestrianGeneralSettingsData.InvokeSpawnEvent"/> is set.
/// </summary>
public struct SpawnEventTag;
