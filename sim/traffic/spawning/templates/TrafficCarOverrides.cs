namespace Streethaul.Sim.Traffic;

/// <summary>On a template whose cars have another type than the city's usual one.</summary>
public struct VehicleOverrideTypeComponent
{
    public EntityType EntityType;
}

/// <summary>Gives the cars their own distances, in metres, at which targets count as reached. Long vehicles need them.</summary>
public sealed class TrafficCarNavigationOverride : SceneComponent
{
    public float minDistanceToTarget = 3.2f;
    public float minDistanceToPathPointTarget = 2;
    public float minDistanceToNewLight = 6.5f;
    public float maxDistanceFromPreviousLight = 3.5f;
    public float minDistanceToTargetRouteNode = 2;
    public float minDistanceToTargetRailNode = 0.8f;
}

sealed class TrafficCarNavigationOverrideBaker : Baker<TrafficCarNavigationOverride>
{
    protected override void Bake(TrafficCarNavigationOverride authored)
    {
        AddComponent(GetEntity(), new TrafficDestinationSharedConfig
        {
            MinDistanceToTarget = authored.minDistanceToTarget,
            MinDistanceToPathPointTarget = authored.minDistanceToPathPointTarget,
            MinDistanceToNewLight = authored.minDistanceToNewLight,
            MaxDistanceFromPreviousLightSQ = authored.maxDistanceFromPreviousLight * authored.maxDistanceFromPreviousLight,
            MinDistanceToTargetRouteNode = authored.minDistanceToTargetRouteNode,
            MinDistanceToTargetRailRouteNode = authored.minDistanceToTargetRailNode,
            Unique = true,
        });
        AddComponent<TrafficCustomTargetingTag>(GetEntity());
    }
}

/// <summary>Replaces the city's kinds of drivers for these cars. Each value is drawn from its own range.</summary>
public sealed class TrafficCustomBehaviorAuthoring : SceneComponent
{
    public Vector2 tailgateRate = Vector2.One;
    public Vector2 accelerationRate = new(0, 5);
    public Vector2 speedingRate = Vector2.One;
    public Vector2 idleInputDuration = new(0, 1);
    public Vector2 randomChangeLaneDuration = new(5, 10);
    public Vector2 approachDistanceRate = Vector2.One;
    public Vector2 approachDistanceRateSoft = Vector2.One;
}

sealed class TrafficCustomBehaviorAuthoringBaker : Baker<TrafficCustomBehaviorAuthoring>
{
    protected override void Bake(TrafficCustomBehaviorAuthoring authored) => AddComponent(GetEntity(), new TrafficCustomBehaviorComponent
    {
        TailgateRate = authored.tailgateRate,
        AccelerationRate = authored.accelerationRate,
        SpeedingRate = authored.speedingRate,
        IdleInputDuration = authored.idleInputDuration,
        ChangeLaneDuration = authored.randomChangeLaneDuration,
        ApproachDistanceRate = authored.approachDistanceRate,
        ApproachDistanceRateSoft = authored.approachDistanceRateSoft,
    });
}

/// <summary>Makes the cars check for pedestrians farther ahead, as needed for a long bonnet.</summary>
public sealed class TrafficCarNpcObstacleOverride : SceneComponent
{
    /// <summary>Metres.</summary>
    public float zOffset = 2;
}

sealed class TrafficCarNpcObstacleOverrideBaker : Baker<TrafficCarNpcObstacleOverride>
{
    protected override void Bake(TrafficCarNpcObstacleOverride authored) =>
        AddComponent(GetEntity(), new TrafficNpcObstacleComponent { Offset = authored.zOffset });
}
