namespace Streethaul.Sim.Pedestrians;

/// <summary>Settings that decide which components pedestrians get.</summary>
public sealed record MiscConversionSettings
{
    public NpcSkinType PedestrianSkinType { get; init; }
    public float PedestrianColliderRadius { get; init; } = 0.3f;
    public bool HasRig { get; init; } = true;
    public NpcRigType PedestrianRigType { get; init; }
    public EntityType EntityType { get; init; }
    public NpcNavigationType PedestrianNavigationType { get; init; }
    public ObstacleAvoidanceType ObstacleAvoidanceType { get; init; } = ObstacleAvoidanceType.CrowdAvoidance;
    public CollisionType CollisionType { get; init; }
    public bool HasRagdoll { get; init; } = true;
    public bool AllowTemporalRagdoll { get; init; } = true;
    public RagdollType RagdollType { get; init; }

    public bool DefaultRagdollSystem => RagdollType == RagdollType.Default;
    public bool HybridSkin => PedestrianRigType is NpcRigType.HybridLegacy or NpcRigType.HybridAndGPU or NpcRigType.HybridOnRequestAndGPU;

    public bool CrowdAvoidance =>
        ObstacleAvoidanceType is ObstacleAvoidanceType.CrowdAvoidance or ObstacleAvoidanceType.CrowdAvoidanceNavMesh;
}

public struct MiscConversionSettingsReference
{
    public MiscConversionSettings Config;
}
