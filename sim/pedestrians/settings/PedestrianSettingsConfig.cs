namespace Streethaul.Sim.Pedestrians;

/// <summary>Settings for a city's pedestrians, in metres and seconds. A vector holds the least and greatest value.</summary>
public sealed class PedestrianSettingsConfig : AssetRecord
{
    public NpcSkinType pedestrianSkinType = NpcSkinType.RigShowOnlyInView;
    public NpcRigType pedestrianRigType = NpcRigType.HybridLegacy;
    public EntityType pedestrianEntityType = EntityType.NoPhysics;

    public Vector2 walkingSpeed = new(1.3f, 1.5f);
    public Vector2 runningSpeed = new(2.8f, 3.2f);

    /// <summary>Factor on the speed of the animation.</summary>
    public Vector2 animationSpeed = new(0.8f, 1.2f);
    public float rotationSpeed = 4;

    /// <summary>Distance at which a pedestrian has reached a node.</summary>
    public float achieveDistance = 1;
    public float colliderRadius = 0.3f;
    public int health = 1;

    /// <summary>Distance within which new pedestrians don't look like others. At 0 their looks are left to chance.</summary>
    public float twinDistance;

    /// <summary>Chance from 0 to 1 that a talking group spawns instead of a single pedestrian.</summary>
    public float talkingPedestrianSpawnChance = 0.04f;
    public Vector2 minMaxTalkTime = new(10, 50);

    public ObstacleAvoidanceType obstacleAvoidanceType = ObstacleAvoidanceType.CrowdAvoidance;
    public NpcNavigationType pedestrianNavigationType = NpcNavigationType.Temp;
    public CollisionType pedestrianCollisionType = CollisionType.Calculate;

    /// <summary>Whether pedestrians turn smoothly instead of at once.</summary>
    public bool lerpRotation = true;

    /// <summary>Whether pedestrians out of view turn at once, even if <see cref="lerpRotation"/> is set.</summary>
    public bool lerpRotationInView = true;

    public bool hasRagdoll = true;

    /// <summary>Whether pedestrians can survive a hit; then they fall and get up again. If false, every hit is deadly.</summary>
    public bool allowTemporalRagdoll = true;
    public RagdollType ragdollType = RagdollType.Default;

    /// <summary>Whether pedestrians follow the height of the straight line between their two nodes.</summary>
    public bool alignYAxis;
    public float yAxisLerpSpeed = 1;

    public event Action ConfigUpdated = static () => { };
    public event Action<NpcRigType> OnRigTypeChanged = static _ => { };
    public event Action<bool> OnRagdollChanged = static _ => { };

    public NpcSkinType PedestrianSkinType => OwnSkinRules ? NpcSkinType.RigShowOnlyInView : pedestrianSkinType;
    public bool CullingAvailable => !OwnSkinRules;
    public bool HasRig => OwnSkinRules || pedestrianSkinType != NpcSkinType.NoSkin;
    public bool HybridSkin => pedestrianRigType == NpcRigType.HybridLegacy || GPUHybridSkin;
    public bool GPUHybridSkin => pedestrianRigType is NpcRigType.HybridAndGPU or NpcRigType.HybridOnRequestAndGPU;
    public bool CustomSkin => pedestrianRigType is NpcRigType.Morvath or NpcRigType.Zelkin;

    public RagdollType RagdollType => CustomRagdollAvailable ? ragdollType : RagdollType.Default;
    public bool CustomRagdollAvailable => hasRagdoll && HybridSkin;
    public bool TemporalRagdollAvailable => hasRagdoll && !CustomSkin && ragdollType == RagdollType.Default;
    public bool AllowTemporalRagdoll => allowTemporalRagdoll && TemporalRagdollAvailable;

    public bool CrowdAvoidance =>
        obstacleAvoidanceType is ObstacleAvoidanceType.CrowdAvoidance or ObstacleAvoidanceType.CrowdAvoidanceNavMesh;

    /// <summary>True with crowd avoidance, because that also detects which cars hit pedestrians.</summary>
    public bool CustomCollisionSystem => CrowdAvoidance;
    public bool NavMeshNavigationEnabled => obstacleAvoidanceType == ObstacleAvoidanceType.SimpleNavMesh;
    public bool NoPhysics => pedestrianEntityType == EntityType.NoPhysics;
    public bool AlignYAxis => alignYAxis && NoPhysics;

    /// <summary>Whether the rig type itself decides when a skin is shown.</summary>
    bool OwnSkinRules => GPUHybridSkin || CustomSkin;

    public void SignalConfigUpdated() => ConfigUpdated();
    public void RigTypeChanged() => OnRigTypeChanged(pedestrianRigType);
    public void RagdollChanged() => OnRagdollChanged(hasRagdoll);
}
