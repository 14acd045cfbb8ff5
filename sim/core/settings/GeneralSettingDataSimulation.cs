namespace Streethaul.Sim;

/// <summary>Whether entities are baked with their scene or created at run time.</summary>
public enum EntityBakingType
{
    EditorSubscene = 0,
    Runtime = 1,
}

/// <summary>The city's features. Initializers create systems accordingly.</summary>
public class GeneralSettingDataSimulation : GeneralSettingDataCore
{
    // Traffic.
    public bool HasTraffic { get; set; } = true;
    [HideInView] public EntityBakingType TrafficBakingType { get; set; } = EntityBakingType.Runtime;
    public bool CarVisualDamageSystemSupport { get; set; } = true;
    [ShowIf(nameof(HasTraffic))] public bool ChangeLaneSupport { get; set; } = true;
    [ShowIf(nameof(HasTraffic))] public bool TrafficPublicSupport { get; set; } = true;
    [ShowIf(nameof(HasTraffic))] public bool TrainSupport { get; set; } = true;
    [ShowIf(nameof(HasTraffic))] public bool TrailerSupport { get; set; }
    [ShowIf(nameof(HasTraffic))] public bool TrafficParkingSupport { get; set; } = true;

    /// <summary>Whether cars that are stuck are freed or removed.</summary>
    [ShowIf(nameof(HasTraffic))] public bool AntiStuckSupport { get; set; } = true;
    [ShowIf(nameof(HasTraffic))] public bool AvoidanceSupport { get; set; } = true;
    [ShowIf(nameof(KelvoTraffic))] public bool RailMovementSupport { get => field && KelvoSimulation; set; } = true;
    [ShowIf(nameof(KelvoTraffic))] public bool CarHitCollisionReaction { get; set; } = true;
    [ShowIf(nameof(KelvoTraffic))] public bool WheelSystemSupport { get; set; } = true;
    [HideIf(nameof(KelvoTraffic))] public bool VehicleLightSupport { get; set; } = true;
    public bool KelvoTraffic => HasTraffic && KelvoSimulation;

    // Pedestrians.
    public bool HasPedestrian { get; set; } = true;
    [HideInView] public EntityBakingType PedestrianBakingType { get; set; } = EntityBakingType.Runtime;

    /// <summary>Whether pedestrians flee from shots and other dangers.</summary>
    [ShowIf(nameof(HasPedestrian))] public bool PedestrianTriggerSystemSupport { get => field && HasPedestrian; set; } = true;
    public bool NavigationSupport { get; set; } = true;
    public bool TalkingSupport { get; set; } = true;
    public bool BenchSystemSupport { get; set; } = true;

    /// <summary>Whether a new pedestrian has a spawn event for one frame, so that other systems can react to it.</summary>
    public bool InvokeSpawnEvent { get; set; }

    /// <summary>Whether the scene may add its own characters at run time.</summary>
    public bool RuntimeCustomNpc { get; set; }

    // Props and health.
    [ShowIf(nameof(KelvoSimulation))] public bool PropsPhysics { get; set; } = true;
    [ShowIf(nameof(KelvoSimulation))] public bool PropsDamageSystemSupport { get => field && KelvoSimulation; set; } = true;
    [ShowIf(nameof(KelvoSimulation))] public bool HealthSystemSupport { get; set; } = true;
    public virtual bool BulletSupport => false;
}
