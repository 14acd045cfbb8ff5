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
    public bool ChangeLaneSupport { get; set; } = true;
    public bool TrafficPublicSupport { get; set; } = true;
    public bool TrainSupport { get; set; } = true;
    public bool TrailerSupport { get; set; }
    public bool TrafficParkingSupport { get; set; } = true;

    /// <summary>Cars that are stuck are found and removed.</summary>
    public bool AntiStuckSupport { get; set; } = true;
    public bool AvoidanceSupport { get; set; } = true;
    public bool RailMovementSupport { get => field && KelvoSimulation; set; } = true;
    public bool CarHitCollisionReaction { get; set; } = true;
    public bool WheelSystemSupport { get; set; } = true;
    public bool VehicleLightSupport { get; set; } = true;
    public bool KelvoTraffic => HasTraffic && KelvoSimulation;

    // People.
    public bool HasPedestrian { get; set; } = true;
    [HideInView] public EntityBakingType PedestrianBakingType { get; set; } = EntityBakingType.Runtime;

    /// <summary>People run from shots and the like.</summary>
    public bool PedestrianTriggerSystemSupport { get => field && HasPedestrian; set; } = true;
    public bool NavigationSupport { get; set; } = true;
    public bool TalkingSupport { get; set; } = true;
    public bool BenchSystemSupport { get; set; } = true;

    /// <summary>Whoever has just appeared says so for a frame.</summary>
    public bool InvokeSpawnEvent { get; set; }

    /// <summary>Characters that a scene places while it runs join the others.</summary>
    public bool RuntimeCustomNpc { get; set; }

    // Props and health.
    public bool PropsPhysics { get; set; } = true;
    public bool PropsDamageSystemSupport { get => field && KelvoSimulation; set; } = true;
    public bool HealthSystemSupport { get; set; } = true;
    public virtual bool BulletSupport => false;
}
