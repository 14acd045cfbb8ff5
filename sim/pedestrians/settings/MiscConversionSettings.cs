/*
 * Carries the choices about skin, rig, physics, navigation and ragdoll as one immutable record,
 * with a few questions answered from them. The reference struct makes the record available as a
 * component.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Settings that decide which components pedestrians get.</summary>
public sealed record MiscConversionSettings
{
    public required NpcSkinType PedestrianSkinType { get; init; }
    public required float PedestrianColliderRadius { get; init; }
    public required bool HasRig { get; init; }
    public required NpcRigType PedestrianRigType { get; init; }
    public required EntityType EntityType { get; init; }
    public required NpcNavigationType PedestrianNavigationType { get; init; }
    public required ObstacleAvoidanceType ObstacleAvoidanceType { get; init; }
    public required CollisionType CollisionType { get; init; }
    public required bool HasRagdoll { get; init; }
    public required bool AllowTemporalRagdoll { get; init; }
    public required RagdollType RagdollType { get; init; }

    /// <summary>
    /// Looks at the type alone, so it can be true while HasRagdoll is false.
    /// </summary>
    public bool DefaultRagdollSystem => RagdollType == RagdollType.Default;
    /// <summary>
    /// HybridShapeGPU, MorvathHybrid and ZelkinHybrid don't count. PedestrianSettings.HasLegacySkin
    /// tests the same three types, so change both together.
    /// </summary>
    public bool HybridSkin => PedestrianRigType is NpcRigType.HybridLegacy or NpcRigType.HybridAndGPU or NpcRigType.HybridOnRequestAndGPU;

    public bool CrowdAvoidance =>
        ObstacleAvoidanceType is ObstacleAvoidanceType.CrowdAvoidance or ObstacleAvoidanceType.CrowdAvoidanceNavMesh;
}

public struct MiscConversionSettingsReference
{
    public MiscConversionSettings Config;
}
