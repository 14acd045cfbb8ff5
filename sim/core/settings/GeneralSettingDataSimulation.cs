namespace Streethaul.Sim;

/// <summary>Whether entities are baked with their scene or made while it runs.</summary>
public enum EntityBakingType
{
    EditorSubscene = 0,
    Runtime = 1,
}

/// <summary>Which features the city has. Initializers create systems accordingly.</summary>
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

    /// <summary>Cars that are stuck are found and removed.</summary>
    [ShowIf(nameof(HasTraffic))] public bool AntiStuckSupport { get; set; } = true;
    [ShowIf(nameof(HasTraffic))] public bool AvoidanceSupport { get; set; } = true;
    [ShowIf(nameof(KelvoTraffic))] public bool RailMovementSupport { get => field && KelvoSimulation; set; } = true;
    [ShowIf(nameof(KelvoTraffic))] public bool CarHitCollisionReaction { get; set; } = true;
    [ShowIf(nameof(KelvoTraffic))] public bool WheelSystemSupport { get; set; } = true;
    [HideIf(nameof(KelvoTraffic))] public bool VehicleLightSupport { get; set; } = true;
    public bool KelvoTraffic => HasTraffic && KelvoSimulation;

    // People.
    public bool HasPedestrian { get; set; } = true;
    [HideInView] public EntityBakingType PedestrianBakingType { get; set; } = EntityBakingType.Runtime;

    /// <summary>People run from shots and the like.</summary>
    [ShowIf(nameof(HasPedestrian))] public bool PedestrianTriggerSystemSupport { get => field && HasPedestrian; set; } = true;
    public bool NavigationSupport { get; set; } = true;
    public bool TalkingSupport { get; set; } = true;
    public bool BenchSystemSupport { get; set; } = true;

    /// <summary>Whoever has just appeared says so for a frame.</summary>
    public bool InvokeSpawnEvent { get; set; }

    /// <summary>Characters that a scene places while it runs join the others.</summary>
    public bool RuntimeCustomNpc { get; set; }

    // Props and health.
    [ShowIf(nameof(KelvoSimulation))] public bool PropsPhysics { get; set; } = true;
    [ShowIf(nameof(KelvoSimulation))] public bool PropsDamageSystemSupport { get => field && KelvoSimulation; set; } = true;
    [ShowIf(nameof(KelvoSimulation))] public bool HealthSystemSupport { get; set; } = true;
    public virtual bool BulletSupport => false;
}
